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
  // desktop takes the other shape, and gets its own back as soon as that is allowed, unless the player has
  // changed it since. Allowing none means landscape.
  void Allow(bool landscape, bool portrait);

  // For the stage, in each frame: the player may have changed it.
  void Update();

 private:
  Vector2 Measure() const;
  bool Allows(Vector2 size) const { return size.x > size.y ? _allowsLandscape : _allowsPortrait; }
  void Resize(Vector2 size) { _display.Resize(static_cast<int>(size.x), static_cast<int>(size.y)); }
  void Take(Vector2 size);

  Display& _display;
  bool _allowsLandscape = true, _allowsPortrait = true;
  Vector2 _own, _turned;  // the size that the player had, and the one that it was turned to
  Property<Vector2> _size;
  Property<bool> _isLandscape;
};

}  // namespace tidewheel
