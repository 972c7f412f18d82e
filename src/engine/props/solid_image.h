#pragma once

#include "engine/ui/graphics/image.h"

namespace tidewheel {

// A picture cut out of something thick, for what turns about x or y: a coin, a letter. Its edge is seen in
// its own colours, darker, and its face the darker the more it is turned away.
class SolidImage : public Image {
 public:
  void Draw(Brush& brush) override;

 private:
  float depth = 0;        // half of it lies before the object, and half behind
  bool oneSided = false;  // it isn't seen from behind: as the side of a block, or what is fixed to that
  Color edge{0.55f, 0.5f, 0.45f};

  BOOST_DESCRIBE_CLASS(SolidImage, (Image), (), (), (depth, oneSided, edge))
};

}  // namespace tidewheel
