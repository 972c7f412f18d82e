#pragma once

#include "engine/base/pixels.h"

struct SDL_Surface;

namespace tidewheel {

// A character as a font has drawn it.
struct DrawnCharacter {
  Pixels pixels;          // without empty margins; no size for a blank
  int left = 0, top = 0;  // its upper left corner, seen from the pen on the base line; y downwards
  int size = 0;           // the text size that it is drawn for
};

// The pixels of what SDL has drawn, which is freed. None when it had nothing to draw.
Pixels TakePixels(SDL_Surface* surface);

// Takes the empty margins off and moves the corner along.
void Trim(DrawnCharacter& character);

}  // namespace tidewheel
