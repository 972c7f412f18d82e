#pragma once

#include "core/screen/screen_manager.h"
#include "core/utils.h"
#include "engine/ui/layout/arranger.h"

namespace tidewheel::slots {

// In the middle of a screen whose world shows all of the game's frame, whatever the screen's shape: what lies
// below it is as large as that, and keeps its place in it.
class InFrame : public Arranger {
 public:
  void Arrange(Axis) override {
    const Object& screen = *GetObject().Parent();
    const float scale = screen.Size().y / (200 * core::Utils::ScreenManager().FittingHalfHeight());
    GetObject().SetLocalScale({scale, scale, 1});
  }

 private:
  BOOST_DESCRIBE_CLASS(InFrame, (Arranger), (), (), ())
};

}  // namespace tidewheel::slots
