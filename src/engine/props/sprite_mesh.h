#pragma once

#include <cstdint>
#include <vector>

#include "engine/draw/vertex.h"
#include "engine/ui/graphics/graphic.h"
#include "engine/ui/sorted.h"

namespace tidewheel {

// A picture in the box of its object that bends with its bones: objects, which clips move as any others. Each
// part of it follows the bones that are nearest when it is created. It never takes the pointer.
class UISpriteMeshRenderer : public Graphic {
 public:
  struct Bone {
    Ref<Object> object;
    float length = 0;  // from its place along its own y
  };

  void SetSprite(const Sprite& value) { sprite = value; }
  // Where the point of the picture is now that lay here at first; both in the object's own coordinates.
  Vector3 Bent(Vector2 atRest) const;

  bool Hit(Vector2) const override { return false; }
  void Draw(Brush& brush) override;

 private:
  void Created() override;
  Matrix PlaceOf(const Bone& bone) const;
  std::vector<Matrix> Moves() const;  // of each bone, since it was at rest
  std::vector<float> WeightsAt(Vector2 point) const;

  Sprite sprite;
  std::vector<Bone> bones;
  int columns = 6, rows = 12;  // of its mesh

  struct Knot {
    Vector2 atRest, inPicture;  // the second from 0 to 1
    std::vector<float> weights;
  };
  std::vector<Matrix> _atRest;  // of each bone
  std::vector<Knot> _knots;
  std::vector<Vertex> _corners;
  std::vector<uint32_t> _triangles;

  BOOST_DESCRIBE_CLASS(UISpriteMeshRenderer, (Graphic), (SetSprite), (), (sprite, bones, columns, rows))
};
BOOST_DESCRIBE_STRUCT(UISpriteMeshRenderer::Bone, (), (object, length))

// The same with its own place in the order of drawing.
class SpriteMeshRenderer : public UISpriteMeshRenderer, public Sorted {
 public:
  const Sorted* GetSorted() const override { return this; }

  BOOST_DESCRIBE_CLASS(SpriteMeshRenderer, (UISpriteMeshRenderer, Sorted), (), (), ())
};

}  // namespace tidewheel
