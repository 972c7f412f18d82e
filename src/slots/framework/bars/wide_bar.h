#pragma once

#include "engine/draw/frame.h"
#include "engine/ui/layout/arranger.h"

namespace tidewheel::slots {

// On a bar from one side of the screen to the other: where that has less than this width, or height, as on a
// tablet, the bar and all on it are smaller.
class WideBar : public Arranger {
 public:
  void Arrange(Axis axis) override;

 private:
  float width = frameLong, height = 0;

  BOOST_DESCRIBE_CLASS(WideBar, (Arranger), (), (), (width, height))
};

}  // namespace tidewheel::slots
