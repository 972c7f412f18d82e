#pragma once

#include "widgets/motion/slide.h"

namespace tidewheel::windfall_fair {

// Comes up from below the screen, and goes back there. Away, it is hidden.
class SlidingPanel : public Component {
 protected:
  Tween SlideIn() {
    Object& panel = GetObject();
    if (!panel.IsActive()) panel.SetAnchoredPosition({panel.AnchoredPosition().x, away});
    panel.SetActive(true);
    return _slide.ToY(panel, 0, 1);
  }
  Tween SlideOut(Ease ease) {
    return _slide.ToY(GetObject(), away, 1).SetEase(ease).OnComplete({*this, [this] {
                                                                        GetObject().SetActive(false);
                                                                      }});
  }

 private:
  static constexpr float away = -1200;
  widgets::Slide _slide;

  BOOST_DESCRIBE_CLASS(SlidingPanel, (Component), (), (), ())
};

}  // namespace tidewheel::windfall_fair
