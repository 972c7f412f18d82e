/*
 * Works out lazily where an object stands in the world and keeps the result until something
 * changes. RefreshPlace derives size and matrix from the local values, and PlaceChanged drops them
 * for the object and what lies below it. World-space setters convert to local values and end in
 * the local setters, which return early when nothing differs. Rotation and WorldScale are not kept
 * but multiplied up through the parents on each call.
 */
#include <numbers>

#include "engine/object/object.h"

// Where an object is: its local place, and what follows from its parents.

namespace tidewheel {
namespace {

// The shortest turn from one direction to the other; for the opposite one, half a turn about `axis`.
Quaternion Turn(Vector3 from, Vector3 to, Vector3 axis) {
  float length = to.Length();
  if (length == 0) return {};
  to = to * (1 / length);
  Vector3 cross(from.y * to.z - from.z * to.y, from.z * to.x - from.x * to.z, from.x * to.y - from.y * to.x);
  float sine = cross.Length(), cosine = from.x * to.x + from.y * to.y + from.z * to.z;
  // Sine and cosine together cover 0 to 180 degrees, provided `from` has length 1. From (1, 0, 0)
  // to (0, 2, 0), `to` becomes (0, 1, 0) and the cross product (0, 0, 1), so sine 1 and cosine 0
  // give 90 degrees about z.
  float degrees = std::atan2(sine, cosine) * 180 / std::numbers::pi_v<float>;
  return Quaternion::FromAxis(sine > 1e-6f ? cross : axis, degrees);
}

}  // namespace

void Object::PlaceChanged() const {
  // What is not known needs no notice, and then nothing below it is known either.
  if (!_placeKnown) return;
  _placeKnown = false;
  ++_placeVersion;
  for (Object* child : _children) child->PlaceChanged();
}

void Object::RefreshPlace() const {
  if (_placeKnown) return;
  // The parent goes first because its size and matrix are read straight from its fields below.
  // This also keeps the rule that PlaceChanged relies on: above a known place, all places are
  // known.
  if (_parent) _parent->RefreshPlace();
  if (_hasBox) {
    Vector2 room = _parent ? _parent->_wholeSize : Vector2();
    // Anchors from 0 to 1 in a parent 200 wide, with a box size of -20, give a width of 180.
    _wholeSize = (_box.anchorMax - _box.anchorMin) * room + _box.size;
  }
  Matrix own = Matrix::From(LocalPosition(), _rotation, _scale);
  _toWorld = _parent ? _parent->_toWorld * own : own;
  _placeKnown = true;
}

uint32_t Object::PlaceVersion() const {
  // PlaceChanged counts only changes to a known place, so it has to be known from here on for the
  // next change to alter the version.
  RefreshPlace();
  return _placeVersion;
}

const Matrix& Object::ToWorld() const {
  RefreshPlace();
  return _toWorld;
}

// The anchored point in the parent's coordinates.
Vector2 Object::AnchorPoint() const {
  if (!_parent || !_parent->_hasBox) return {};
  Vector2 anchor = _box.anchorMin + (_box.anchorMax - _box.anchorMin) * _box.pivot;
  return (anchor - _parent->_box.pivot) * _parent->Size();
}

Vector3 Object::LocalPosition() const {
  if (!_hasBox) return _position;
  Vector2 position = AnchorPoint() + _box.position;
  return {position.x, position.y, _position.z};
}

void Object::SetLocalPosition(Vector3 position) {
  Vector3 before = LocalPosition();
  if (position == before) return;
  if (_hasBox && position.XY() != before.XY()) _box.position = position.XY() - AnchorPoint();
  _position = position;
  PlaceChanged();
}

void Object::SetPosition(Vector3 position) {
  SetLocalPosition(_parent ? _parent->PointToLocal(position) : position);
}

void Object::SetLocalRotation(const Quaternion& rotation) {
  if (rotation == _rotation) return;
  _rotation = rotation;
  PlaceChanged();
}

Quaternion Object::Rotation() const { return _parent ? _parent->Rotation() * _rotation : _rotation; }

void Object::SetRotation(const Quaternion& rotation) {
  SetLocalRotation(_parent ? _parent->Rotation().Inverse() * rotation : rotation);
}

void Object::SetRight(Vector3 direction) { SetRotation(Turn({1, 0, 0}, direction, {0, 0, 1})); }
void Object::SetUp(Vector3 direction) { SetRotation(Turn({0, 1, 0}, direction, {0, 0, 1})); }
void Object::SetForward(Vector3 direction) { SetRotation(Turn({0, 0, 1}, direction, {0, 1, 0})); }

void Object::SetLocalScale(Vector3 scale) {
  if (scale == _scale) return;
  _scale = scale;
  PlaceChanged();
}

Vector3 Object::WorldScale() const { return _parent ? _parent->WorldScale() * _scale : _scale; }

void Object::SetBox(const CanvasBox& box) {
  if (_hasBox && box == _box) return;
  _hasBox = true;
  _box = box;
  PlaceChanged();
}

void Object::SetAnchoredPosition(Vector2 position) {
  // Works on a copy, since SetBox compares with `_box` and would see no change if that were
  // written directly.
  CanvasBox box = _box;
  box.position = position;
  SetBox(box);
}

Vector2 Object::Size() const {
  if (!_hasBox) return {};
  RefreshPlace();
  return _wholeSize;
}

void Object::SetSize(Vector2 size) {
  CanvasBox box = _box;
  Vector2 room = _parent ? _parent->Size() : Vector2();
  box.size = size - (box.anchorMax - box.anchorMin) * room;
  SetBox(box);
}

Rect Object::LocalRect() const {
  Vector2 size = Size();
  return {-_box.pivot.x * size.x, -_box.pivot.y * size.y, size.x, size.y};
}

}  // namespace tidewheel
