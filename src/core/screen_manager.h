#pragma once

#include "engine/ui/stage.h"

namespace tidewheel::core {

// Which way up the game is laid out. Its frame is 1280 × 720 lying, and 720 × 1280 standing.
class ScreenManager : public Scoped {
 public:
  // What a scene allows; neither means landscape. Where it allows both, the layout stays as it was.
  void SetOrientation(bool landscape, bool portrait);

  // What the game is laid out for. The player may hold the screen otherwise: see IsLandscape.
  bool IsPortrait() const { return _isPortrait.Current(); }
  void SetIsPortrait(bool portrait) { _isPortrait.Set(portrait); }
  Stream<bool> ObserveIsPortrait() const { return _isPortrait.Values(); }
  // Whether the screen is wider than high: now, then at each change.
  Stream<bool> IsLandscape() const { return Stage::Get().GetScreen().IsLandscape().Values(); }

  Vector2 FrameSize() const { return IsPortrait() ? Vector2{720, 1280} : Vector2{1280, 720}; }
  // Half of the height that a camera has to show so that all of the frame is seen on this screen: now, then
  // at each change.
  float FittingHalfHeight() const;
  Stream<float> ObserveFittingHalfHeight() const;

 private:
  Property<bool> _isPortrait;
};

}  // namespace tidewheel::core
