#pragma once

#include <string>

#include "engine/base/pixels.h"

namespace tidewheel {

// A picture that is described by shapes, and can be painted at any size. It is all in its own text: it can't
// load any other file or address, nor a font.
class Svg {
 public:
  static constexpr int largestSide = 4096;  // in units, and in pixels

  // Only looks the text over, which costs next to nothing. Throws a std::runtime_error when it is no SVG, has
  // no size that a picture can have, or asks for what it can't get.
  explicit Svg(std::string text);

  // In canvas units: its "width" and "height", or else those of its "viewBox".
  int Width() const { return _width; }
  int Height() const { return _height; }

  // With this many pixels for each unit, and with colours that are multiplied by their alpha. On any thread.
  // Throws a std::runtime_error when it is damaged.
  Pixels Paint(float density) const;

 private:
  std::string _text;
  int _width = 0, _height = 0;
};

}  // namespace tidewheel
