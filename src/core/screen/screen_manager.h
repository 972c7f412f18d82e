#pragma once

#include "engine/draw/frame.h"
#include "engine/ui/stage.h"

namespace tidewheel::core {

// Which way up the game is laid out. Its frame lies or stands too.
class ScreenManager : public Scoped {
 public:
  ScreenManager();

  // What a scene allows; neither means landscape.
  void SetOrientation(bool landscape, bool portrait);

  // What the game is laid out for: the only way that the scene allows, even if the screen can't be turned, or
  // else as the player holds it.
  bool IsPortrait() const { return _isPortrait.Current(); }
  Stream<bool> ObserveIsPortrait() const { return _isPortrait.Values(); }
  // Whether the screen is wider than high: now, then at each change.
  Stream<bool> IsLandscape() const { return Stage::Get().GetScreen().IsLandscape().Values(); }

  Vector2 FrameSize() const {
    return IsPortrait() ? Vector2{frameShort, frameLong} : Vector2{frameLong, frameShort};
  }
  // Half of the height that a camera has to show so that all of the frame is seen on this screen: now, then
  // at each change.
  float FittingHalfHeight() const;
  Stream<float> ObserveFittingHalfHeight() const;

 private:
  bool _allowsBoth = true;
  Property<bool> _isPortrait;
};

}  // namespace tidewheel::core
