#include "account/levels/current_user_level_exp_view.h"

#include <fmt/core.h>

#include <cmath>
#include <utility>

#include "engine/tween/sequence.h"
#include "engine/ui/show_tweens.h"

namespace tidewheel::account {

void CurrentUserLevelExpView::Created() {
  _levelExp->LevelObservable()
      .Subscribe([this](int now) { level->SetText(std::to_string(now)); })
      .EndWith(*this);
  _levelExp->ExpPercentageObservable().Subscribe([this](float now) { ShowExp(now); }).EndWith(*this);
}

void CurrentUserLevelExpView::ShowExp(float fraction) {
  constexpr double fade = 0.1;
  _gain.Kill();
  expProgressText->SetText(fmt::format("{:g}%", std::round(fraction * 10'000) / 100));
  const float before = expProgress->GetValue();
  if (!std::exchange(_isShown, true) || fraction <= before) {
    expProgress->SetValue(fraction);
    expProgressText->SetAlpha(0);
    level->SetAlpha(1);
    return;
  }
  Tween rise = TweenValue<float>(
      expProgress, {}, [slider = expProgress](float value) { slider->SetValue(value); },
      Between(before, fraction), (fraction - before) * 2);
  _gain = MakeSequence()
              .Append(rise)
              .Append(TweenAlpha(level, 0, fade))
              .Append(TweenAlpha(expProgressText, 1, fade))
              .Wait(1)
              .Append(TweenAlpha(level, 1, fade))
              .Append(TweenAlpha(expProgressText, 0, fade));
}

}  // namespace tidewheel::account
