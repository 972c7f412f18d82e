#include "fishing/backstage/key_listener.h"

#include "engine/task/routines.h"
#include "engine/task/waits.h"
#include "fishing/game/game_main.h"
#include "fishing/game/sound_manager.h"

namespace tidewheel::fishing {
namespace {

constexpr const char* repeatingRoutine = "repeating";

Task<> RepeatAsync(float interval, std::function<void()> step, float firstPause) {
  if (firstPause > 0) co_await Seconds(firstPause);
  for (;;) {
    step();
    PlayKeySound();
    co_await Seconds(interval);
  }
}

}  // namespace

void KeyListener::Enabled() {
  _keys = Game().EvtInputKey.Subscribe(
      [this](int, YorInputKey key, bool isDown) { isDown ? Pressed(key) : Released(key); });
  Shown();
}

void KeyListener::Disabled() {
  _keys.End();
  Hidden();
}

int StepDown(YorInputKey key) { return (key == YorInputKey::BS_Down) - (key == YorInputKey::BS_Up); }

int StepRight(YorInputKey key) { return (key == YorInputKey::BS_Right) - (key == YorInputKey::BS_Left); }

void PlayKeySound() { Game().SoundMgr->PlayOneShot(Game().SoundMgr->snd_bkBtn); }

void StartRepeating(Component& owner, float interval, std::function<void()> step, float firstPause) {
  StopRepeating(owner);
  owner.GetRoutines()
      .Start([=] { return RepeatAsync(interval, step, firstPause); }, repeatingRoutine)
      .Forget();
}

void StopRepeating(Component& owner) { owner.GetRoutines().Stop(repeatingRoutine); }

}  // namespace tidewheel::fishing
