#pragma once

#include "engine/ui/graphics/image.h"

namespace tidewheel {

// A ball in its colour that fills the width of its object, for what rolls. Its sprite, if it has one, is
// painted on two opposite sides: seen along its own x axis, with z upwards. The light falls from the upper
// left, however it is turned.
class BallImage : public Image {
 public:
  void Draw(Brush& brush) override;

 private:
  Color edge{0.12f, 0.06f, 0.19f};

  BOOST_DESCRIBE_CLASS(BallImage, (Image), (), (), (edge))
};

}  // namespace tidewheel
