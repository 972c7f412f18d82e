/*
 * Bends a grid of points over the object's box with its bones. Creation notes where the bones rest
 * and how strongly they pull at each point. Drawing then works out how far the bones have moved
 * since, shifts the points by that, and hands them to the brush with the triangles made at the
 * start.
 */
#include "engine/props/sprite_mesh.h"

#include <algorithm>

#include "engine/ui/graphics/brush.h"

namespace tidewheel {
namespace {

Vector3 Follow(Vector2 atRest, const std::vector<float>& weights, const std::vector<Matrix>& moves) {
  Vector3 point = atRest;
  for (size_t i = 0; i < moves.size(); ++i) point = point + (moves[i].Point(atRest) - atRest) * weights[i];
  return point;
}

}  // namespace

void UISpriteMeshRenderer::Created() {
  for (const Bone& each : bones) _atRest.push_back(PlaceOf(each));
  Rect box = GetObject().LocalRect();
  auto across = static_cast<uint32_t>(std::max(columns, 1)), up = static_cast<uint32_t>(std::max(rows, 1));
  for (uint32_t y = 0; y <= up; ++y) {
    for (uint32_t x = 0; x <= across; ++x) {
      Vector2 part{static_cast<float>(x) / static_cast<float>(across),
                   static_cast<float>(y) / static_cast<float>(up)};
      Vector2 point{box.x + part.x * box.width, box.y + part.y * box.height};
      // With 6 columns a row has 7 points, so point 8 lies above point 1, and their cell is the
      // triangles 0, 7, 8 and 8, 1, 0.
      auto own = static_cast<uint32_t>(_knots.size()), below = own - across - 1;
      if (x > 0 && y > 0)
        _triangles.insert(_triangles.end(), {below - 1, own - 1, own, own, below, below - 1});
      _knots.push_back({point, part, WeightsAt(point)});
    }
  }
}

Matrix UISpriteMeshRenderer::PlaceOf(const Bone& bone) const {
  // Up to the object that both have above them: so it doesn't matter how that is scaled, even to nothing.
  auto isAbove = [](const Object* top, const Object* object) {
    while (object && object != top) object = object->Parent();
    return object == top;
  };
  const Object* shared = &GetObject();
  while (!isAbove(shared, &*bone.object)) shared = shared->Parent();
  auto placeIn = [shared](const Object* object) {
    Matrix place;
    for (; object != shared; object = object->Parent()) {
      place = Matrix::From(object->LocalPosition(), object->LocalRotation(), object->LocalScale()) * place;
    }
    return place;
  };
  return placeIn(&GetObject()).Inverse() * placeIn(&*bone.object);
}

std::vector<float> UISpriteMeshRenderer::WeightsAt(Vector2 point) const {
  std::vector<float> weights;
  float sum = 0;
  for (size_t i = 0; i < _atRest.size(); ++i) {
    Vector3 own = _atRest[i].Inverse().Point(point);
    // Measures to the nearest place on the bone, not to its start: with length 10, a point at (3,
    // 14) is 5 away.
    float distance = Vector2{own.x, own.y - std::min(std::max(own.y, 0.f), bones[i].length)}.Length();
    // The added 1 keeps the weight finite on the bone itself: distance 0 gives 1, distance 1 gives
    // 1/16.
    sum += weights.emplace_back(std::pow(distance + 1, -4.f));
  }
  for (float& each : weights) each /= sum;
  return weights;
}

std::vector<Matrix> UISpriteMeshRenderer::Moves() const {
  std::vector<Matrix> moves;
  for (size_t i = 0; i < _atRest.size(); ++i) {
    // A bone without its object counts as unmoved, so the weights still fit the list by index.
    moves.push_back(bones[i].object ? PlaceOf(bones[i]) * _atRest[i].Inverse() : Matrix());
  }
  return moves;
}

Vector3 UISpriteMeshRenderer::Bent(Vector2 atRest) const {
  return Follow(atRest, WeightsAt(atRest), Moves());
}

void UISpriteMeshRenderer::Draw(Brush& brush) {
  std::vector<Quad>& whole = brush.Quads();
  SimpleShape(whole, sprite, {0, 0, 1, 1});
  Vector2 first = whole[0].uv[0], way = whole[0].uv[2] - first;
  std::vector<Matrix> moves = Moves();
  _corners.clear();
  for (const Knot& each : _knots) {
    _corners.push_back({Follow(each.atRest, each.weights, moves), first + way * each.inPicture, {}});
  }
  brush.Draw(_corners, _triangles, color, sprite.texture.get());
}

}  // namespace tidewheel
