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

  // A screen whose shape is not among those allowed is turned, now and whenever it takes one; a window on the
  // desktop takes the other shape. Allowing none means landscape.
  void Allow(bool landscape, bool portrait);

  // For the stage, in each frame: the player may have changed it.
  void Update();

 private:
  Vector2 Measure() const;
  void Take(Vector2 size);

  Display& _display;
  bool _allowsLandscape = true, _allowsPortrait = true;
  Property<Vector2> _size;
  Property<bool> _isLandscape;
};

}  // namespace tidewheel
