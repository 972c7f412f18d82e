#include "fishing/base/over_time.h"

namespace tidewheel::fishing {

Task<> OverTime(float seconds, std::function<void(float part)> step) {
  for (float elapsed = 0; elapsed < seconds; elapsed += FrameTime()) {
    step(elapsed / seconds);
    co_await NextFrame();
  }
  step(1);
}

}  // namespace tidewheel::fishing
