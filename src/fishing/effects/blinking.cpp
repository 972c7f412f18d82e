/*
 * Makes things blink, either smoothly through an alpha or hard between on and off. The two free
 * tasks do the timing and leave the effect to a callback; the components repeat the hard one on a
 * graphic.
 */
#include "fishing/effects/blinking.h"

#include <numbers>

#include "fishing/base/over_time.h"

namespace tidewheel::fishing {

Task<> BlinkAsync(float seconds, float dips, std::function<void(float alpha)> set) {
  // One dip goes from cos 0 = 1 through 0 at half time to |cos pi| = 1; half a dip ends at cos(pi
  // / 2) = 0.
  co_await OverTime(seconds,
                    [&](float part) { set(std::abs(std::cos(dips * std::numbers::pi_v<float> * part))); });
}

Task<> FlashAsync(int cycles, float interval, std::function<void(bool isOn)> set) {
  for (int half = 0; half < 2 * cycles; ++half) {
    set(half % 2 == 0);
    co_await Seconds(interval);
  }
}

void Ef_RendererFlash::Started() {
  if (AutoFlashAtStart) StartFlash();
}

void Ef_RendererFlash::StartFlash() {
  if (!RendererToFlash) RendererToFlash = GetObject().GetInChildren<Graphic>();
  if (RendererToFlash && !IsFlashing()) _flashing = KeepFlashingAsync();
}

void Ef_RendererFlash::StopFlash() {
  // The cancel may fall into an off half, so the graphic is switched on afterwards.
  _flashing.Cancel();
  if (RendererToFlash) RendererToFlash->SetOn(true);
}

Task<> Ef_RendererFlash::KeepFlashingAsync() {
  constexpr int cyclesOfALife = 11;
  // AutoDestroy is looked at only after a full round: at an interval of 1, eleven cycles last 22
  // seconds.
  do {
    co_await FlashAsync(cyclesOfALife, IntervalFlash, [this](bool isOn) { RendererToFlash->SetOn(isOn); });
  } while (!AutoDestroy);
  GetObject().Destroy();
}

Task<> GunEff::KeepFlashingAsync() {
  const Ref<Graphic> graphic = GetObject().GetNeeded<Graphic>();
  for (;;)
    co_await FlashAsync(1, 0.5f, [&](bool isClear) { graphic->SetColor({1, 1, 1, isClear ? 0.f : 1.f}); });
}

}  // namespace tidewheel::fishing
