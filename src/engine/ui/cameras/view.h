#pragma once

#include <optional>

#include "engine/draw/projection.h"
#include "engine/object/object.h"

namespace tidewheel {

// How a part of the world is seen on the screen, or in a picture. Points there are pixels from the lower left
// corner, with the distance from the camera as their z.
struct View {
  Matrix place;   // of the camera, which looks along its own z axis
  Vector2 half;   // half of what it shows in its own plane, in units
  Rect pixels;    // where it shows
  float eye = 0;  // how far before that plane it looks from; 0 sees all depths alike

  Vector3 ToScreen(Vector3 world) const;
  Vector3 ToWorld(Vector3 screen) const;
  // The same with parts of the view, from (0, 0) in its lower left corner to (1, 1).
  Vector3 ToView(Vector3 world) const;
  Vector3 FromView(Vector3 part) const;

  // What lies there of an object's own plane. None when that is seen from the edge, or has shrunk to nothing.
  std::optional<Vector2> ToLocal(Vector2 screen, const Object& object) const;
  // The box around the rectangle of an object.
  Rect ToScreen(const Object& object) const;

  Projection GetProjection() const;

 private:
  float SizeAt(float z) const;  // of what is so far behind its own plane
};

}  // namespace tidewheel
