#pragma once

#include "engine/ui/layout/arranger.h"

namespace tidewheel::slots {

// As large as fits into its parent; gone where that has no room.
class FittedStage : public Arranger {
  void Arrange(Axis) override {
    const Vector2 room = GetObject().Parent()->Size(), size = GetObject().Size();
    const float scale = std::max(0.f, std::min(room.x / size.x, room.y / size.y));
    GetObject().SetLocalScale({scale, scale, 1});
  }

  BOOST_DESCRIBE_CLASS(FittedStage, (Arranger), (), (), ())
};

}  // namespace tidewheel::slots
