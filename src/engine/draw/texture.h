#pragma once

#include <memory>

#include "engine/base/pixels.h"

namespace tidewheel {

// A part of a picture, in pixels from its upper left corner.
struct PixelRect {
  int x = 0, y = 0, width = 0, height = 0;

  friend bool operator==(const PixelRect&, const PixelRect&) = default;
};

// What stands between the pixels: nothing, a blend of the neighbours, or also a blend of smaller copies, for
// pictures that are shown much smaller than they are.
enum class Filter { Nearest, Linear, Shrinkable };
// What stands beyond the edges: their colour, or the picture again.
enum class Wrap { Clamp, Repeat };

// A picture that can be drawn. Held by std::shared_ptr; freed when nobody holds it any more.
class Texture {
 public:
  // Throws std::runtime_error when the picture is empty or larger than this device can draw.
  explicit Texture(const Pixels& picture, Filter filter = Filter::Linear, Wrap wrap = Wrap::Clamp);
  Texture(const Texture&) = delete;
  Texture& operator=(const Texture&) = delete;
  virtual ~Texture();

  int Width() const { return _width; }
  int Height() const { return _height; }

  // Takes over one part of a picture of the same size, or all of it.
  void Update(const Pixels& picture, PixelRect part);
  void Update(const Pixels& picture) { Update(picture, {0, 0, _width, _height}); }

  void SetFilter(Filter filter);
  void SetWrap(Wrap wrap);

  // Colours where nothing shows are lost.
  Pixels Read() const;

  // For the renderer: its name in the graphics driver.
  unsigned Name() const { return _name; }

 protected:
  Texture(int width, int height);
  void MakeSmallerCopies();

 private:
  int _width, _height;
  unsigned _name = 0;
  Filter _filter = Filter::Linear;
};

}  // namespace tidewheel
