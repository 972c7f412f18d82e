#pragma once

#include <functional>
#include <memory>

#include "engine/base/math.h"
#include "engine/base/pixels.h"

namespace tidewheel {

// What stands between the pixels: nothing, a blend of the neighbours, or also a blend of smaller copies, for
// pictures that are shown much smaller than they are.
enum class TextureFilter { Nearest, Linear, Shrinkable };
// What stands beyond the edges: their colour, or the picture again.
enum class TextureWrap { Clamp, Repeat };

// A picture that can be drawn. Held by std::shared_ptr; freed when nobody holds it any more.
class Texture {
 public:
  // Throws std::runtime_error when the picture is empty or larger than this device can draw.
  explicit Texture(const Pixels& picture, TextureFilter filter = TextureFilter::Linear,
                   TextureWrap wrap = TextureWrap::Clamp);
  // One that is to be filled: what was never updated may show anything.
  Texture(int width, int height, TextureFilter filter = TextureFilter::Linear);
  // One that is made when it is first drawn, of a picture of this size; a failure is logged, and it stays
  // empty. No display is needed before that.
  Texture(int width, int height, std::function<Pixels()> make, TextureFilter filter = TextureFilter::Linear,
          TextureWrap wrap = TextureWrap::Clamp);
  Texture(const Texture&) = delete;
  Texture& operator=(const Texture&) = delete;
  virtual ~Texture();

  int Width() const { return _width; }
  int Height() const { return _height; }

  // Takes over a picture of the same size, or only a part of it: whole pixels, from the upper left corner.
  void Update(const Pixels& picture);
  void Update(const Pixels& picture, Rect part);

  void SetFilter(TextureFilter filter);

  // Colours where nothing shows are lost. Not for a scalable one.
  Pixels Read() const;

  // Whether it can have more or fewer pixels than its size says. Who draws such a one says before how many
  // pixels of the screen one of its own covers.
  bool IsScalable() const { return _isScalable; }
  virtual void WillShow(float density) const {}

  // For the renderer: its name in the graphics driver.
  unsigned Name() const {
    if (_isDue) Make();
    return _name;
  }

 protected:
  void MakeSmallerCopies();
  // A picture whose colours are multiplied by their alpha, and behind it its smaller copies. On any thread.
  static std::vector<Pixels> WithSmallerCopies(Pixels picture);
  // Shows these from now on, however many pixels they have.
  void Replace(const std::vector<Pixels>& copies);

  bool _isScalable = false;
  mutable bool _isDue = false;  // to be made before it is drawn next

 private:
  void Create();
  void SetParameters();
  virtual void Make() const;

  int _width, _height;
  unsigned _name = 0;
  TextureFilter _filter = TextureFilter::Linear;
  TextureWrap _wrap = TextureWrap::Clamp;
  mutable std::function<Pixels()> _make;  // until it is made
};

}  // namespace tidewheel
