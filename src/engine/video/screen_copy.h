#pragma once

#include "engine/draw/render_target.h"

namespace tidewheel {

// Copies what has just been drawn of the screen into a picture of another size. The whole screen shows,
// between black bars if its shape is another.
class ScreenCopy {
 public:
  ScreenCopy(int width, int height);
  ScreenCopy(const ScreenCopy&) = delete;
  ~ScreenCopy();

  // Only tells the graphics driver, and doesn't wait for it.
  void Begin();
  // The copy that was begun last. A frame later, this needn't wait either.
  Pixels Take();

 private:
  RenderTarget _target;
  unsigned _buffer = 0;
};

// Draws the screen as it is now, for a picture of this size.
Pixels PictureOfScreen(int width, int height);

}  // namespace tidewheel
