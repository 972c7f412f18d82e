#pragma once

#include "engine/ui/graphics/graphic.h"
#include "engine/ui/sorted.h"

namespace tidewheel {

// A sprite in the world, in its own size around its pivot, with its own place in the order of drawing.
// To take the pointer, its object has a Collider.
class SpriteRenderer : public Graphic, public Sorted {
 public:
  SpriteRenderer() { takesPointer = false; }

  const Sprite& GetSprite() const { return sprite; }
  void SetSprite(const Sprite& value) { sprite = value; }

  const Sorted* GetSorted() const override { return this; }
  bool Hit(Vector2 local) const override;
  void Draw(Brush& brush) override;

 private:
  Rect Place() const;

  Sprite sprite;
  bool flipX = false, flipY = false;  // about its pivot

  BOOST_DESCRIBE_CLASS(SpriteRenderer, (Graphic, Sorted), (SetSprite), (), (sprite, flipX, flipY))
};

}  // namespace tidewheel
