/*
 * Plays each light once from its start: ShineAsync strings together growing, turning and fading,
 * awaiting a step to put the next after it, or forgetting it to run both at once.
 */
#include "fishing/effects/lights.h"

#include "fishing/base/over_time.h"
#include "fishing/base/plane.h"

namespace tidewheel::fishing {

Task<> Light::FadeAsync(float seconds, float from, float to) {
  Graphic& graphic = GetObject().GetNeeded<Graphic>();
  // The cap serves little_light1, which fades to Alpha + 1: from 0.2 it reaches full alpha at 80%
  // of the time.
  co_await OverTime(seconds, [&](float part) { graphic.SetAlpha(std::min(Lerp(from, to, part), 1.f)); });
}

Task<> Light::TurnAsync(float seconds, float angle) {
  // RotationZ moves to the final angle at once, so the next turn starts from where this one ends.
  const float from = std::exchange(RotationZ, RotationZ + angle);
  co_await OverTime(seconds, [&](float part) { GetObject().SetLocalRotation(AboutZ(from + angle * part)); });
}

Task<> Moudle_light::ShineAsync() {
  co_await OverTime(0.5f, [this](float part) { GetObject().SetLocalScale(Evenly(1.5f * part)); });
  co_await TurnAsync(0.5f, -25);
  co_await FadeAsync(0.5f, 1, 0);
}

Task<> little_light1::ShineAsync() {
  co_await Seconds(delayTime);
  co_await FadeAsync(0.4f, Alpha, Alpha + 1);
  co_await TurnAsync(0.1f, -25);
  co_await FadeAsync(0.4f, Alpha + 1, Alpha);
}

Task<> back_light::ShineAsync() {
  co_await Seconds(delayTime);
  TurnAsync(big, 80).Forget();
  co_await OverTime(big, [this](float part) {
    GetObject().SetLocalScale({ScaleX + 1.5f * part, ScaleY + 1.5f * part, 1});
  });
  // Goes on at half the earlier speed, through both staying and fading: 80 degrees in one second
  // by default. Without a growing time there is no speed to halve, hence 0.
  TurnAsync(rot + dis, big > 0 ? 40 * (rot + dis) / big : 0).Forget();
  co_await Seconds(rot);
  co_await FadeAsync(dis, 1, 0);
}

}  // namespace tidewheel::fishing
