/*
 * Copies the display's size into properties that others can follow; a size of 0 leaves the last
 * one standing.
 */
#include "engine/ui/screen.h"

namespace tidewheel {

Screen::Screen(Display& display) : _display(display) { Update(); }

void Screen::Update() {
  int width = _display.Width(), height = _display.Height();
  if (width == 0 || height == 0) return;  // put away by the player
  Vector2 size{static_cast<float>(width), static_cast<float>(height)};
  _size.Set(size);
  _isLandscape.Set(size.x > size.y);
}

void Screen::Allow(bool landscape, bool portrait) {
  bool allowed = _isLandscape.Current() ? landscape || !portrait : portrait;
  if (!allowed) _display.Resize(_display.Height(), _display.Width());
  // Reads the size again at once instead of waiting for the next frame.
  Update();
}

}  // namespace tidewheel
