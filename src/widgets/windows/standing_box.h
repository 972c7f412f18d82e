#pragma once

#include "core/screen/orientation.h"
#include "engine/object/object.h"

namespace tidewheel::widgets {

// Gives its object another box while the screen stands: two panes side by side become one above the other.
//
//   "widgets.StandingBox": {"box": {"anchorMin": [0, 0.7], "anchorMax": [1, 1]}}
class StandingBox : public core::OrientationFollower {
 private:
  void Created() override { _lying = GetObject().GetBox(); }
  void Adjust(bool isLandscape) override { GetObject().SetBox(isLandscape ? _lying : box); }

  CanvasBox box;
  CanvasBox _lying;

  BOOST_DESCRIBE_CLASS(StandingBox, (core::OrientationFollower), (), (), (box))
};

}  // namespace tidewheel::widgets
