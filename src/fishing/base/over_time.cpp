/*
 * Runs a change frame by frame, and sets the alpha of a whole tree of graphics, which can serve as
 * such a change.
 */
#include "fishing/base/over_time.h"

#include "engine/ui/graphics/graphic.h"

namespace tidewheel::fishing {

Task<> OverTime(float seconds, std::function<void(float part)> step) {
  for (float elapsed = 0; elapsed < seconds; elapsed += FrameTime()) {
    step(elapsed / seconds);
    co_await NextFrame();
  }
  // The loop stops short of the full time, so the end is told here; with 0 seconds this is the
  // only call.
  step(1);
}

void SetAlphaBelow(const Object& object, float alpha) {
  for (Graphic* graphic : object.GetAllInChildren<Graphic>(true)) graphic->SetAlpha(alpha);
}

}  // namespace tidewheel::fishing
