#pragma once

#include "engine/object/object.h"

namespace tidewheel {

// Cuts all below its object: they show, and take the pointer, inside of its box only.
class Mask : public Component {
 public:
  // By the graphic beside it instead: only where that is at least half opaque. Costs more than a box.
  bool IsByShape() const { return byShape; }
  bool HidesShape() const { return byShape && !showsShape; }

 private:
  bool byShape = false;
  bool showsShape = true;  // whether the graphic that cuts shows itself

  BOOST_DESCRIBE_CLASS(Mask, (Component), (), (), (byShape, showsShape))
};

}  // namespace tidewheel
