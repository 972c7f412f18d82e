#pragma once

#include "engine/draw/display.h"
#include "engine/stream/property.h"

namespace tidewheel {

// The screen as the player holds it.
class Screen {
 public:
  explicit Screen(Display& display);

  // As it really is, in pixels.
  const ReadOnlyProperty<Vector2>& Size() const { return _size; }
  // Whether it is wider than high.
  const ReadOnlyProperty<bool>& IsLandscape() const { return _isLandscape; }

  // Turns a screen whose shape is not among those allowed; a window on the desktop takes the other shape.
  // Allowing none means landscape.
  void Allow(bool landscape, bool portrait);

  // For the stage, in each frame: the player may have changed it.
  void Update();

 private:
  Display& _display;
  Property<Vector2> _size;
  Property<bool> _isLandscape;
};

}  // namespace tidewheel
