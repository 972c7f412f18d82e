#pragma once

#include "engine/ui/graphics/graphic.h"

namespace tidewheel::widgets {

// Lets the colours of the graphic beside it flow from top to bottom: letters of gold.
class Gradient : public Component {
 private:
  void Enabled() override { GetObject().GetNeeded<Graphic>().SetShade(Shade{topColor, bottomColor}); }
  void Disabled() override { GetObject().GetNeeded<Graphic>().SetShade({}); }

  Color topColor, bottomColor{0, 0, 0};

  BOOST_DESCRIBE_CLASS(Gradient, (Component), (), (), (topColor, bottomColor))
};

}  // namespace tidewheel::widgets
