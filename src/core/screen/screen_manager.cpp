/*
 * Decides which way up the game is laid out, and how much a camera must show to fit the frame. A
 * turn of the screen changes the layout only while the scene allows both ways.
 */
#include "core/screen/screen_manager.h"

#include <algorithm>

#include "engine/stream/combine.h"

namespace tidewheel::core {

ScreenManager::ScreenManager() {
  auto follow = [this](bool isLandscape) {
    if (_allowsBoth) _isPortrait.Set(!isLandscape);
  };
  IsLandscape().Subscribe(follow).EndWith(*this);
}

void ScreenManager::SetOrientation(bool landscape, bool portrait) {
  Screen& screen = Stage::Get().GetScreen();
  // The rule and the layout are set before Allow, so that a turn which it brings about is judged
  // by the new rule.
  _allowsBoth = landscape && portrait;
  _isPortrait.Set(_allowsBoth ? !screen.IsLandscape().Current() : portrait);
  screen.Allow(landscape, portrait);
}

float ScreenManager::FittingHalfHeight() const {
  Vector2 frame = FrameSize(), screen = Stage::Get().GetScreen().Size().Current();
  // The frame has to fit in height and in width, so the larger need counts: 1280 × 720 on a square
  // screen takes max(720, 1280) / 200 = 6.4.
  return std::max(frame.y, frame.x * screen.y / screen.x) / 200;  // 100 are a unit
}

Stream<float> ScreenManager::ObserveFittingHalfHeight() const {
  // Either change only prompts the calculation, which reads the current values itself.
  return CombineLatest(_isPortrait.Values(), Stage::Get().GetScreen().Size().Values()).Map([this] {
    return FittingHalfHeight();
  });
}

}  // namespace tidewheel::core
