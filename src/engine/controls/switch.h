#pragma once

#include "engine/controls/toggle.h"
#include "engine/ui/graphics/graphic.h"

namespace tidewheel {

// A toggle whose knob slides: to the right end of what it lies in when it is on, else to the left.
class Switch : public Toggle {
 protected:
  void Show(bool animate) override;

 private:
  void SetProgress(float progress);

  Ref<Graphic> knob, background;
  Color knobOn, knobOff{0.85f, 0.85f, 0.85f};
  Color backgroundOn{0.25f, 0.75f, 0.35f}, backgroundOff{0.35f, 0.35f, 0.4f};

  float _progress = 0;  // 1 when it is on
  Tween _sliding;

  BOOST_DESCRIBE_CLASS(Switch, (Toggle), (), (),
                       (knob, background, knobOn, knobOff, backgroundOn, backgroundOff))
};

}  // namespace tidewheel
