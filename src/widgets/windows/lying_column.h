#pragma once

#include <vector>

#include "core/screen/orientation.h"
#include "engine/ui/layout/layout.h"

namespace tidewheel::widgets {

// For a window that is too high for a lying screen. There, these children of its object move into a second
// column, for which the panel grows to the right. Standing, they come last in its object.
class LyingColumn : public core::OrientationFollower {
 private:
  void Adjust(bool isLandscape) override;

  std::vector<Ref<Object>> parts;
  Ref<Object> column;
  Ref<Layout> panel;
  float width = 0;  // of the column, with the gap before it
  float _grown = 0;

  BOOST_DESCRIBE_CLASS(LyingColumn, (core::OrientationFollower), (), (), (parts, column, panel, width))
};

}  // namespace tidewheel::widgets
