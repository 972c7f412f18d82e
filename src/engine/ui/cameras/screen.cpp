#include "engine/ui/cameras/screen.h"

namespace tidewheel {

Screen::Screen(Display& display) : _display(display) { Update(); }

Vector2 Screen::Measure() const {
  return {static_cast<float>(_display.Width()), static_cast<float>(_display.Height())};
}

void Screen::Update() {
  // Only once for each change: a desktop may insist on its own size.
  if (Vector2 size = Measure(); size != _size.Current()) Take(size);
}

void Screen::Allow(bool landscape, bool portrait) {
  _allowsLandscape = landscape || !portrait;
  _allowsPortrait = portrait;
  if (Measure() != _turned) _own = {};
  if (_own.x > 0 && Allows(_own)) Resize(std::exchange(_own, {}));
  Take(Measure());
}

void Screen::Take(Vector2 size) {
  if (size.x == 0 || size.y == 0) return;  // put away by the player
  if (!Allows(size)) {
    _own = size;
    Resize({size.y, size.x});
    size = _turned = Measure();
  }
  _size.Set(size);
  _isLandscape.Set(size.x > size.y);
}

}  // namespace tidewheel
