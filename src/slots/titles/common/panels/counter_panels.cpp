/*
 * Sets up counting panels for wins, and signs that slide in with a number and out again. The wins
 * adjust a copy of their panel, so the fields keep what the scene gave them. The signs share
 * SlidingSign, which remembers its home before the first move.
 */
#include "slots/titles/common/panels/counter_panels.h"

#include "engine/ui/show_tweens.h"
#include "slots/kit/bonus/bonus_game.h"

namespace tidewheel::legacy {

TweenSequence ZandrellesSuperWin::Celebrate(CountingPanel panel, int64_t amount, float seconds,
                                            const char* sound) {
  panel.count = seconds;
  // The count starts with the stay, so 3 seconds of counting leave the full amount standing for 1
  // more.
  panel.stay = seconds + 1;
  panel.sound = sound;
  panel.stopsSound = panel.hushesMusic = true;
  return panel.Show(amount);
}

TweenSequence ZandrellesSuperWin::ShowTotal(CountingPanel panel, int64_t amount) const {
  panel.stay = _normalWinDuration;
  panel.sound = "win";
  panel.hushesMusic = true;
  return panel.Show(amount);
}

Vector3 SlidingSign::Home() {
  if (!_home) _home = GetObject().LocalPosition();
  return *_home;
}

Tween SlidingSign::SlideIn() {
  // Stores the home while the sign still stands there; read later, it would be a point on the way.
  Home();
  return TweenLocalPosition(GetObject(), _targetPos, 1).SetEase(Ease::InOutCubic);
}

Tween SlidingSign::SlideOut() {
  return TweenLocalPosition(GetObject(), Home(), 0.5).SetEase(Ease::InOutCubic);
}

void ZandrellesRemainTimesPanel::Show(int times, int total) {
  if (_remains) _remains->SetText(IntToTextMesh(times));
  if (_totals) _totals->SetText(IntToTextMesh(total));
  // Kills the slide before it, or two tweens would pull at the same position.
  std::exchange(_sliding, SlideIn()).Kill();
  _isShown = true;
}

void ZandrellesRemainTimesPanel::Hide() {
  std::exchange(_sliding, SlideOut()).Kill();
  // Set at once, while the sign is still sliding away.
  _isShown = false;
}

std::string ZandrellesRemainTimesPanel::IntToTextMesh(int value) {
  return AmountAsSprites(std::to_string(value));
}

TweenSequence ZandrellesAddFreeSpinEffect::Render(int times) {
  auto write = [this, times] {
    if (_times) _times->SetText(AmountAsSprites(std::to_string(times)));
  };
  return MakeSequence().Append({*this, write}).Append(SlideIn()).Wait(1).Append(SlideOut());
}

}  // namespace tidewheel::legacy
