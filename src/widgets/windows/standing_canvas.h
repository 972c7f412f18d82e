#pragma once

#include "core/screen/orientation.h"
#include "engine/ui/canvas.h"

namespace tidewheel::widgets {

// Beside the canvas of a window that has other boxes while the screen stands: what size of it fits in whole,
// either way.
class StandingCanvas : public core::OrientationFollower {
 private:
  void Adjust(bool isLandscape) override {
    GetObject().Get<Canvas>()->SetReferenceSize(isLandscape ? lying : standing);
  }

  Vector2 lying{frameLong, frameShort}, standing{frameShort, frameLong};

  BOOST_DESCRIBE_CLASS(StandingCanvas, (core::OrientationFollower), (), (), (lying, standing))
};

}  // namespace tidewheel::widgets
