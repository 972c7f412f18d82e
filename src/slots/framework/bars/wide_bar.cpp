/*
 * Shrinks a bar to fit its parent, yet keeps it spanning the whole width.
 */
#include "slots/framework/bars/wide_bar.h"

#include <algorithm>

namespace tidewheel::slots {

void WideBar::Arrange(Axis) {
  Object& bar = GetObject();
  const Vector2 room = bar.Parent()->Size();
  const float scale = std::min({1.f, room.x / width, height > 0 ? room.y / height : 1});
  bar.SetLocalScale({scale, scale, 1});
  // Room 960 at scale 0.5 needs size 1920.
  bar.SetSize({room.x / scale, bar.Size().y});
}

}  // namespace tidewheel::slots
