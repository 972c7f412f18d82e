/*
 * Answers the event "score" of a spin result. A win below 1 ends it at once; otherwise the boost
 * comes first, then a show or, for a lesser win, a sound and a pause. Shows are awaited, while the
 * sound runs on by itself until the next spin. Whichever way was taken, the meter ends on the
 * pending win.
 */
#include "slots/framework/wins/render_win_manager.h"

#include <fmt/core.h>

#include "core/utils.h"
#include "engine/platform/audio_manager.h"
#include "engine/task/waits.h"

namespace tidewheel::slots {
namespace {

// A sound in place of the music, for as long as this.
class SoundOverMusic {
 public:
  // The fade in is left to the destructor, so the music returns however the owner's scope ends.
  explicit SoundOverMusic(std::string name) : _name(std::move(name)) {
    core::Utils::AudioManager().FireCustomEvent("bgm_fade_out");
  }
  SoundOverMusic(const SoundOverMusic&) = delete;
  ~SoundOverMusic() {
    core::Utils::AudioManager().StopPlay(_name);
    core::Utils::AudioManager().FireCustomEvent("bgm_fade_in");
  }
  void Play() const { core::Utils::AudioManager().PlaySound(_name); }

 private:
  std::string _name;
};

}  // namespace

void RenderWinManager::Initialize() {
  _events.Register("score", {*this, [this] { return OnRenderWin(); }});
}

int RenderWinManager::GetLevel(double payRatio) {
  int level = 1;
  // A limit counts only once it is passed: 6.0 gives level 2, 6.5 gives 3, and 41 gives 6.
  for (double above : {1.0, 6.0, 10.0, 20.0, 40.0}) level += payRatio > above;
  return level;
}

Task<> RenderWinManager::OnRenderWin() {
  int64_t win = _game.SpinResult().Win();
  double ratio = _game.SpinResult().PayRatio();
  if (win < 1) co_return;
  co_await _winBoost.RenderWinBoost(_game.SpinResult().WinBoost());
  if (ratio > _common.Data().mega_win_ratio) {
    co_await _superWin.RenderMegaWin(win);
  } else if (ratio > _common.Data().big_win_ratio) {
    co_await _superWin.RenderBigWin(win);
  } else {
    PlayWinSound(ratio).Forget();
    _game.SetWin(_game.PendingWin());
    co_await _fastSpin.RunAsync(render_task::Delay(1));
  }
  _game.SetWinToPendingWin();
}

// Until the next spin.
Task<> RenderWinManager::PlayWinSound(double payRatio) {
  // Taken before the short wait, so that a spin starting within it isn't missed: then nothing is
  // played and the music returns at once.
  auto nextSpin = _manager.BeforeSpinStart().First();
  SoundOverMusic sound(fmt::format("w00{}", GetLevel(payRatio)));
  co_await Seconds(0.1);
  if (nextSpin.IsRunning()) sound.Play();
  co_await nextSpin;
}

}  // namespace tidewheel::slots
