#pragma once

#include "engine/ui/graphics/graphic.h"

namespace tidewheel {

// A texture on a canvas: a downloaded picture, what a camera draws.
class RawImage : public Graphic {
 public:
  const std::shared_ptr<const Texture>& GetTexture() const { return texture; }
  void SetTexture(std::shared_ptr<const Texture> value) { texture = std::move(value); }
  // The part that shows, from (0, 0) in the lower left corner; all of it is 1 wide and high. What lies beyond
  // is as the texture wraps.
  Rect GetArea() const { return area; }
  void SetArea(Rect value) { area = value; }

  Vector2 WantedSize() const override;
  void Draw(Brush& brush) override;

 private:
  std::shared_ptr<const Texture> texture;
  Rect area{0, 0, 1, 1};

  BOOST_DESCRIBE_CLASS(RawImage, (Graphic), (), (), (texture, area))
};

}  // namespace tidewheel
