/*
 * Ties the free spin events of a hold and spin game to the look of its reels. Each event shows a
 * panel with a number from it, and the first and the last also switch the three middle reels to
 * the big reel or back. The switch itself is the work of the slots component.
 */
#include "engine/task/waits.h"
#include "slots/legacy/scenery/audio_helper.h"
#include "slots/titles/common/rounds/hold_spin_game.h"
#include "slots/titles/tower_of_hours/big_reel_slots.h"

namespace tidewheel::tower_of_hours {

namespace {

// Hold and spin, with a big reel in its free spins.
class BigReelRiduradevEdezGame : public legacy::RiduradevEdezGame {
 public:
  // The last result may be one of the other reels: these begin with symbols of their own.
  void Initialize(const slots::SpinResult&) override {}

 private:
  void Started() override {
    RiduradevEdezGame::Started();
    // The handler is given a reference, but the render methods take the event by value, so their
    // coroutines still have it after a wait.
    auto on = [this](const char* type, Task<> (BigReelRiduradevEdezGame::*render)(Json)) {
      _events->Register(type, {*this, [this, render](const Json& event) { return (this->*render)(event); }});
    };
    on("freespin_begin", &BigReelRiduradevEdezGame::RenderFreeSpinBegin);
    on("more_freespin", &BigReelRiduradevEdezGame::RenderMoreFreeSpin);
    on("freespin_end", &BigReelRiduradevEdezGame::RenderFreeSpinEnd);
  }

  void SetInBigReelGame(bool isIn) {
    // Needs the big reel slots in `_slots`: with another kind the cast throws std::bad_cast.
    dynamic_cast<BigReelRiduradevEdezSlots&>(*_slots).SetInBigReelGame(isIn);
  }

  Task<> RenderFreeSpinBegin(Json event) {
    co_await Seconds(0.1);
    legacy::FireAudioEventSafely("free_game_start");
    co_await _freeGameStartEffect.Show(core::GetLong(event, "times", 0));
    // Only when the panel is done do the reels change. At the end of the free spins it is the
    // other way round, so the total is shown over the ordinary reels.
    SetInBigReelGame(true);
  }

  Task<> RenderMoreFreeSpin(Json event) {
    legacy::FireAudioEventSafely("more_free_game");
    co_await _moreFreeGameEffect.Show(core::GetLong(event, "times", 0));
  }

  Task<> RenderFreeSpinEnd(Json event) {
    SetInBigReelGame(false);
    legacy::FireAudioEventSafely("free_game_end");
    co_await _freeGameEndEffect.Show(core::GetLong(event, "total_win", 0));
  }

  legacy::CountingPanel _freeGameStartEffect, _moreFreeGameEffect, _freeGameEndEffect;

  BOOST_DESCRIBE_CLASS(BigReelRiduradevEdezGame, (legacy::RiduradevEdezGame), (), (),
                       (_freeGameStartEffect, _moreFreeGameEffect, _freeGameEndEffect))
};

}  // namespace

void AddTypes(Types& types) {
  types.Add<BigReelRiduradevEdezSlots>();
  types.Add<BigReelRiduradevEdezGame>();
}

}  // namespace tidewheel::tower_of_hours
