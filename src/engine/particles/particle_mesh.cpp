/*
 * Turns one particle into quads, appended to the caller's list of corners. A coin or a gem is
 * built once, at size 1 around the origin, and then posed for each particle. For these,
 * AddParticle turns a face's normal first, skips the face if it looks away, and otherwise shades
 * it and places its corners.
 */
#include "engine/particles/particle_mesh.h"

#include <numbers>

namespace tidewheel {
namespace {

constexpr Vector3 towardsLight{-0.4f, 0.5f, -0.77f};  // from the upper left; a smaller z stands in front

struct MeshFace {
  std::array<Vector3, 4> corners;
  Vector3 outward;
};

// Both solids bulge everywhere, so the faces that look at the player never cover each other.
MeshFace FaceOf(Vector3 a, Vector3 b, Vector3 c, Vector3 d) {
  // The diagonals are crossed, not two edges, so this also works for the gem's triangles, whose
  // last two corners are the same point.
  Vector3 u = c - a, v = d - b;
  Vector3 normal{u.y * v.z - u.z * v.y, u.z * v.x - u.x * v.z, u.x * v.y - u.y * v.x};
  // The origin lies inside both solids, so a normal that points outward agrees with the direction
  // of a corner. The order of the corners therefore doesn't decide the sign.
  float side = normal.x * a.x + normal.y * a.y + normal.z * a.z;
  return {{a, b, c, d}, normal * ((side < 0 ? -1 : 1) / normal.Length())};
}

Vector2 Around(int step, int steps, float radius) {
  float angle = 2 * std::numbers::pi_v<float> * static_cast<float>(step) / static_cast<float>(steps);
  return Vector2{std::cos(angle), std::sin(angle)} * radius;
}

// Its sides are squares: the picture makes them round.
std::vector<MeshFace> CoinFaces() {
  constexpr int steps = 12;
  constexpr float half = 0.06f;  // of its thickness
  std::vector<MeshFace> faces;
  for (int i = 0; i < steps; ++i) {
    Vector2 a = Around(i, steps, 0.48f), b = Around(i + 1, steps, 0.48f);
    faces.push_back(FaceOf({a.x, a.y, -half}, {a.x, a.y, half}, {b.x, b.y, half}, {b.x, b.y, -half}));
  }
  for (float z : {-half, half})
    faces.push_back(FaceOf({-0.5f, -0.5f, z}, {-0.5f, 0.5f, z}, {0.5f, 0.5f, z}, {0.5f, -0.5f, z}));
  return faces;
}

std::vector<MeshFace> GemFaces() {
  constexpr int steps = 6;
  auto at = [](int step, float radius, float y) {
    Vector2 point = Around(step, steps, radius);
    return Vector3(point.x, y, point.y);
  };
  std::vector<MeshFace> faces;
  for (int i = 0; i < steps; ++i) {
    // The widest ring, with a radius of 0.25, makes the stone half as wide as a coin. Its flat top
    // needs no face: that normal lies along y, and neither rotation gives it a z, so it would be
    // skipped anyway.
    Vector3 a = at(i, 0.25f, 0.08f), b = at(i + 1, 0.25f, 0.08f), tip(0, -0.23f, 0);
    faces.push_back(FaceOf(a, at(i, 0.15f, 0.19f), at(i + 1, 0.15f, 0.19f), b));
    faces.push_back(FaceOf(a, b, tip, tip));
  }
  return faces;
}

// A quarter tumble takes the point (1, 0, 0) to a z of -1, which is in front.
Vector3 Turned(Vector3 point, const ParticlePose& pose) {
  float x = point.x * pose.tumble.x + point.z * pose.tumble.y;
  return {x * pose.turn.x - point.y * pose.turn.y, x * pose.turn.y + point.y * pose.turn.x,
          point.z * pose.tumble.x - point.x * pose.tumble.y};
}

Vector2 Placed(Vector3 corner, const ParticlePose& pose) {
  // The size comes before the rotation, so it stretches the particle along its own axes. Dropping
  // z afterwards means there is no perspective.
  return pose.place + Turned(corner * pose.size, pose).XY();
}

}  // namespace

void AddParticle(std::vector<Vertex>& corners, ParticleMesh mesh, const Quad& picture,
                 const ParticlePose& pose) {
  if (mesh == ParticleMesh::Flat) {
    Color32 color = pose.color;
    for (int i = 0; i < 4; ++i) corners.push_back({Placed(picture.corner[i], pose), picture.uv[i], color});
    return;
  }
  static const std::vector<MeshFace> coin = CoinFaces(), gem = GemFaces();
  Vector2 middle = (picture.uv[0] + picture.uv[2]) * 0.5f, across = picture.uv[2] - picture.uv[0];
  for (const MeshFace& face : mesh == ParticleMesh::Coin ? coin : gem) {
    Vector3 outward = Turned(face.outward, pose);
    if (outward.z >= 0) continue;
    Vector3 lit = outward * towardsLight;
    // The sum is the dot product with the light. A face that looks straight at the player gets
    // 0.72 + 0.36 * 0.77, or nearly 1; one turned to the lower right gets about half.
    float light = std::min(1.0f, 0.72f + 0.36f * (lit.x + lit.y + lit.z));
    Color32 color = pose.color * Color{light, light, light, 1};
    // Rims and facets take their colours from well inside of the picture.
    float reach = std::abs(face.outward.z) > 0.99f ? 1 : mesh == ParticleMesh::Coin ? 0.85f : 0.8f;
    for (Vector3 corner : face.corners)
      corners.push_back({Placed(corner, pose), middle + corner.XY() * across * reach, color});
  }
}

}  // namespace tidewheel
