#pragma once

#include "engine/ui/show_tweens.h"

namespace tidewheel::widgets {

// Moves an object on its canvas. Each slide takes the place of the one under way, which doesn't complete.
class Slide {
 public:
  Tween ToX(Object& object, float x, double seconds) { return Begin(TweenAnchoredX(&object, x, seconds)); }
  Tween ToY(Object& object, float y, double seconds) { return Begin(TweenAnchoredY(&object, y, seconds)); }

 private:
  Tween Begin(const Tween& slide) {
    std::exchange(_running, slide).Kill();
    return slide;
  }

  Tween _running;
};

}  // namespace tidewheel::widgets
