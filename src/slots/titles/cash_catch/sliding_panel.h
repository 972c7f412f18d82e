#pragma once

#include "engine/object/object.h"
#include "engine/ui/show_tweens.h"

namespace tidewheel::cash_catch {

// Comes up from below the screen, and goes back there. Away, it is hidden.
class SlidingPanel : public Component {
 protected:
  Tween SlideIn() {
    GetObject().SetActive(true);
    return TweenAnchoredY(&GetObject(), Between(away, 0.f), 1);
  }
  Tween SlideOut(Ease ease) {
    return TweenAnchoredY(&GetObject(), away, 1).SetEase(ease).OnComplete({*this, [this] {
                                                                             GetObject().SetActive(false);
                                                                           }});
  }

 private:
  static constexpr float away = -1200;

  BOOST_DESCRIBE_CLASS(SlidingPanel, (Component), (), (), ())
};

}  // namespace tidewheel::cash_catch
