#include "engine/controls/switch.h"

#include "engine/tween/value.h"

namespace tidewheel {

constexpr double slideSeconds = 0.15;

void Switch::Show(bool animate) {
  Toggle::Show(animate);
  _sliding.Kill();
  float end = IsOn() ? 1 : 0;
  if (!animate || !IsRunning()) return SetProgress(end);
  _sliding =
      TweenValue<float>(
          *this, [this] { return _progress; }, [this](float value) { SetProgress(value); }, end, slideSeconds)
          .SetRealTime();
}

void Switch::SetProgress(float progress) {
  _progress = progress;
  if (background) background->SetColor(Lerp(backgroundOff, backgroundOn, progress));
  if (!knob) return;
  knob->SetColor(Lerp(knobOff, knobOn, progress));
  // It touches the ends, whatever its size.
  CanvasBox box = knob->GetObject().GetBox();
  box.anchorMin.x = box.anchorMax.x = box.pivot.x = progress;
  box.position.x = 0;
  knob->GetObject().SetBox(box);
}

}  // namespace tidewheel
