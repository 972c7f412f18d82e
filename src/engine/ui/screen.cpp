#include "engine/ui/screen.h"

namespace tidewheel {

Screen::Screen(Display& display) : _display(display) { Update(); }

void Screen::Update() {
  Vector2 size{static_cast<float>(_display.Width()), static_cast<float>(_display.Height())};
  _size.Set(size);
  _isLandscape.Set(size.x > size.y);
}

void Screen::Allow(bool landscape, bool portrait) {
  bool allowed = _isLandscape.Current() ? landscape || !portrait : portrait;
  if (!allowed) _display.Resize(_display.Height(), _display.Width());
  Update();
}

}  // namespace tidewheel
