/*
 * Draws a shaded ball out of rings of quads in up to three passes: the edge, the body in its
 * colour, then the sprite over it. Points are directions from the middle of a unit ball as the
 * viewer sees it, with negative z towards the viewer. Turning them back by the object's rotation
 * cancels that rotation, so outline and light stay still while the picture turns.
 */
#include "engine/props/ball_image.h"

#include <numbers>

#include "engine/ui/graphics/brush.h"

namespace tidewheel {
namespace {

constexpr int sectors = 24;
constexpr float body = 0.9f, rim = 0.96f;  // of its radius; beyond the rim it fades out

float Dot(Vector3 a, Vector3 b) { return a.x * b.x + a.y * b.y + a.z * b.z; }

// The side of a ball that is turned to the viewer, between two circles, as quads of directions.
struct Ring {
  float inner, outer;

  // Corners 0 and 1 lie at the start of the sector, 2 and 3 at its end: corner 2 of sector 5 is on
  // the outer circle at 6 * 15 = 90 degrees. A radius of 0.8 gives z = -0.6.
  Vector3 At(int corner, int sector) const {
    float radius = corner == 0 || corner == 3 ? inner : outer;
    float angle = static_cast<float>(sector + corner / 2) * 2 * std::numbers::pi_v<float> / sectors;
    return {radius * std::cos(angle), radius * std::sin(angle), -std::sqrt(1 - radius * radius)};
  }
};

constexpr Ring rings[] = {{0, 0.35f}, {0.35f, 0.62f}, {0.62f, 0.8f}, {0.8f, body}};

float LightAt(Vector3 normal) {
  constexpr Vector3 light{-0.45f, 0.65f, -0.61f};
  return 0.5f + 0.5f * std::max(0.f, Dot(normal, light));
}

// Where a direction of the ball lies in the picture on the side that `side` is on.
Vector2 InPicture(Vector3 direction, float side) {
  // The two sides run opposite ways, so that the picture is mirrored on neither: y = 0.8 lies at
  // 0.1 across on one and at 0.9 on the other.
  return {0.5f - direction.y * (side > 0 ? 0.5f : -0.5f), 0.5f - direction.z * 0.5f};
}

}  // namespace

void BallImage::Draw(Brush& brush) {
  static std::vector<Vertex> corners;
  const float radius = GetObject().Size().x / 2;
  const Vector2 middle = GetObject().LocalRect().Center();
  const Quaternion back = GetObject().Rotation().Inverse();
  auto add = [&](Vector3 seen, Vector2 uv, Color tint) {
    corners.push_back({back * seen * radius + middle, uv, tint});
  };
  auto draw = [&](Color tint, const Texture* texture) {
    brush.Draw(corners, tint, texture);
    corners.clear();
  };

  corners.clear();
  for (Ring ring : {Ring{body, rim}, Ring{rim, 1}}) {
    for (int i = 0; i < sectors * 4; ++i) {
      Vector3 seen = ring.At(i % 4, i / 4);
      // Only the outermost circle, where z is 0, is transparent; at the rim z is about -0.28.
      add(seen, {}, Color{1, 1, 1, -seen.z > 1e-3f ? 1.f : 0.f});
    }
  }
  draw(edge.WithAlpha(color.a), nullptr);
  for (Ring ring : rings) {
    for (int i = 0; i < sectors * 4; ++i) {
      Vector3 seen = ring.At(i % 4, i / 4);
      float light = LightAt(seen);
      add(seen, {}, {light, light, light});
    }
  }
  draw(color, nullptr);
  if (!GetSprite().texture) return;

  std::vector<Quad>& whole = brush.Quads();
  SimpleShape(whole, GetSprite(), {0, 0, 1, 1});
  const Vector2 first = whole[0].uv[1], way = whole[0].uv[3] - first;
  for (Ring ring : rings) {
    for (int sector = 0; sector < sectors; ++sector) {
      // The whole quad takes one side, found from two opposite corners. Were each corner to
      // choose, a quad across the border would mix both directions and smear the picture.
      const float side = (back * (ring.At(0, sector) + ring.At(2, sector))).x;
      for (int corner = 0; corner < 4; ++corner) {
        Vector3 seen = ring.At(corner, sector);
        float light = LightAt(seen);
        add(seen, first + way * InPicture(back * seen, side), {light, light, light});
      }
    }
  }
  draw({1, 1, 1, color.a}, GetSprite().texture.get());
}

}  // namespace tidewheel
