/*
 * Switches mixer and music together, and unmutes everything first when switching on.
 */
#include "core/sound/audio_manager.h"

namespace tidewheel::core {

void AudioManager::SetIsEnabled(bool enabled) {
  if (enabled) _audio.UnmuteEverything();
  _audio.SetIsMixerMuted(!enabled);
  _audio.SetIsMusicMuted(!enabled);
}

}  // namespace tidewheel::core
