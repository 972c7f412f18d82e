#include "slots/framework/bars/wide_bar.h"

#include <algorithm>

namespace tidewheel::slots {

void WideBar::Arrange(Axis) {
  Object& bar = GetObject();
  float room = bar.Parent()->Size().x, scale = std::min(1.f, room / width);
  bar.SetLocalScale({scale, scale, 1});
  bar.SetSize({room / scale, bar.Size().y});
}

}  // namespace tidewheel::slots
