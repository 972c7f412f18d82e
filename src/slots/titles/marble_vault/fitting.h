#pragma once

#include "engine/ui/layout/arranger.h"

namespace tidewheel::marble_vault {

// Fits the window of the reels into its parent. The hinge is its origin. Where that is low, only the
// beginning of the upper half is seen while it leans back, and the lower half is larger then.
class FoldingWindow : public Arranger {
  void Arrange(Axis) override {
    constexpr float leaning = 30;
    const float folded = upper->LocalAngles().x / leaning;
    const float least = below + Lerp(above, glimpse, folded),
                all = below + Lerp(above, leaningHeight, folded);
    const Vector2 room = GetObject().Parent()->Size();
    const float scale = std::min(room.x / width, room.y / least);
    GetObject().SetLocalScale({scale, scale, 1});
    GetObject().SetAnchoredPosition({0, below * scale - std::min(room.y, all * scale) / 2});
  }

  Ref<Object> upper;
  float width = 640, below = 376, above = 366;  // with its frame
  float glimpse = 70, leaningHeight = 280;      // of the upper half while it leans back

  BOOST_DESCRIBE_CLASS(FoldingWindow, (Arranger), (), (),
                       (upper, width, below, above, glimpse, leaningHeight))
};

}  // namespace tidewheel::marble_vault
