/*
 * Binds itself as the scene's ISlotsGame and starts spins on its reel set with a sound.
 */
#include "slots/reel_set/single_slots_game.h"

#include "core/utils.h"
#include "engine/inject/container.h"
#include "engine/platform/audio_manager.h"

namespace tidewheel::slots {

void SingleSlotsGame::Install(Container& scene) { scene.BindInstance<ISlotsGame>(*this); }

Task<> SingleSlotsGame::StartSpinAsync() {
  // Sounds at once, ahead of the nodes that Spin plays before the reels turn.
  core::Utils::AudioManager().PlaySound("reels_start");
  return slots->Spin();
}

}  // namespace tidewheel::slots
