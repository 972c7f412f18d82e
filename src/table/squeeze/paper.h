#pragma once

#include "engine/json/json.h"
#include "engine/object/object.h"
#include "engine/ui/graphics/graphic.h"

namespace tidewheel::table {

// How a squeezed card lies at one moment, in the world.
struct SqueezeFrame {
  float Timestamp = 0;
  Vector2 MouseOldPos, MouseCurPos;  // the corner that is lifted, and where it is dragged to
  Vector3 Offset;                    // by which the last flip brings the card back to its place
  float EulerAngleZ = 0;

  // Nine numbers, in the order of the members.
  Json ToFrameData() const;
  static SqueezeFrame FromFrameData(const Json& data);
};

// Draws a card of the size of its box as a frame says. Its material is "paper_curl".
class Paper : public Graphic {
 public:
  void SetCardTexture(std::shared_ptr<const Texture> front, std::shared_ptr<const Texture> back);
  const SqueezeFrame& Shown() const { return _shown; }
  void Show(const SqueezeFrame& frame);

  float CurlRadius() const { return curlRadius; }
  // Around it as it lies flat, in the world.
  Rect Bounds() const;

  void Draw(Brush& brush) override;

 private:
  void Created() override;
  Vector2 HalfSize() const;

  float curlRadius = 0.3f;
  std::shared_ptr<Material> _own;
  std::shared_ptr<const Texture> _front, _back;
  SqueezeFrame _shown;

  BOOST_DESCRIBE_CLASS(Paper, (Graphic), (), (), (curlRadius))
};

// How much of a card, from 0 to 1, lies behind the fold while `origin` is dragged to `drag`.
float PeeledPart(const Rect& card, Vector2 origin, Vector2 drag, float curlRadius);

inline float Dot(Vector2 a, Vector2 b) { return a.x * b.x + a.y * b.y; }
inline Vector2 Normalized(Vector2 way) { return way.Length() > 1e-5f ? way * (1 / way.Length()) : Vector2(); }

}  // namespace tidewheel::table
