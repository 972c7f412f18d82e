#pragma once

#include "engine/draw/shapes.h"
#include "engine/ui/graphics/graphic.h"

namespace tidewheel {

BOOST_DESCRIBE_STRUCT(SpriteFill, (), (method, from, clockwise, amount))
BOOST_DESCRIBE_ENUM(SpriteFill::Method, Horizontal, Vertical, Radial90, Radial180, Radial360)

// How a sprite takes the box of its object: stretched, with a frame that keeps its width, repeated, or only a
// part of it.
enum class ImageKind { Simple, Sliced, Tiled, Filled };
BOOST_DESCRIBE_ENUM(ImageKind, Simple, Sliced, Tiled, Filled)

// A sprite on a canvas. Without one, a plain box in its colour.
class Image : public Graphic {
 public:
  const Sprite& GetSprite() const { return sprite; }
  void SetSprite(const Sprite& value) { sprite = value; }
  ImageKind GetKind() const { return kind; }
  void SetKind(ImageKind value) { kind = value; }
  // How much of it shows when it is a filled one: all at 1, nothing at 0.
  float GetFillAmount() const { return fill.amount; }
  void SetFillAmount(float amount) { fill.amount = amount; }

  // Of the sprite itself.
  Vector2 WantedSize() const override;
  // Makes the object that large.
  void SetNativeSize() { GetObject().SetSize(WantedSize()); }

  void Draw(Brush& brush) override;

 protected:
  // What it draws.
  void MakeQuads(std::vector<Quad>& quads) const;

 private:
  Rect Inside(Rect box) const;  // with the sprite's own aspect

  Sprite sprite;
  ImageKind kind = ImageKind::Simple;
  SpriteFill fill;
  bool keepAspect = false;  // as large as fits into the box, instead of stretched

  BOOST_DESCRIBE_CLASS(Image, (Graphic), (SetSprite, SetFillAmount, SetNativeSize), (),
                       (sprite, kind, fill, keepAspect))
};

}  // namespace tidewheel
