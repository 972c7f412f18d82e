/*
 * Lets tracks read and write very different things in the same way, as up to four floats. A Kind
 * holds how many numbers count and two functions that work on an untyped place: the object itself
 * for its members, or the address of a field in a component. The constructor picks the kind once
 * by name and type, members of the object first; reading, writing and filling up numbers then go
 * through it.
 */
#include "engine/animate/clip_target.h"

#include <stdexcept>

namespace tidewheel {
namespace {

using Kind = ClipTarget::Kind;

Numbers From(Vector3 vector) { return {vector.x, vector.y, vector.z}; }
Vector3 ToVector(const Numbers& numbers) { return {numbers[0], numbers[1], numbers[2]}; }
// Only right for the kinds of object members: without a field, Place() hands over the object
// itself.
const Object& At(const void* place) { return *static_cast<const Object*>(place); }
Object& At(void* place) { return *static_cast<Object*>(place); }

// On a canvas a place is that of the pivot, from the anchors, as in scene files.
const Kind place{3,
                 [](const void* at) {
                   Vector3 position = At(at).LocalPosition();
                   if (At(at).HasBox())
                     position = {At(at).AnchoredPosition().x, At(at).AnchoredPosition().y, position.z};
                   return From(position);
                 },
                 [](void* at, const Numbers& value) {
                   Vector3 position = ToVector(value);
                   if (At(at).HasBox()) {
                     At(at).SetAnchoredPosition(position.XY());
                     // Setting the anchored position has moved the object, so x and y are read
                     // back, and the call below changes nothing but z.
                     position = {At(at).LocalPosition().x, At(at).LocalPosition().y, position.z};
                   }
                   At(at).SetLocalPosition(position);
                 }};
const Kind turn{3, [](const void* at) { return From(At(at).LocalAngles()); },
                [](void* at, const Numbers& value) { At(at).SetLocalAngles(ToVector(value)); }};
const Kind scale{3, [](const void* at) { return From(At(at).LocalScale()); },
                 [](void* at, const Numbers& value) { At(at).SetLocalScale(ToVector(value)); }};
const Kind size{2,
                [](const void* at) {
                  return Numbers{At(at).GetBox().size.x, At(at).GetBox().size.y};
                },
                [](void* at, const Numbers& value) {
                  // The whole box is fetched and set again, so that everything but its size stays.
                  CanvasBox box = At(at).GetBox();
                  box.size = {value[0], value[1]};
                  At(at).SetBox(box);
                }};
const Kind active{1, [](const void* at) { return Numbers{At(at).IsActive() ? 1.f : 0}; },
                  [](void* at, const Numbers& value) { At(at).SetActive(value[0] >= 0.5f); }};

const Kind* MemberNamed(std::string_view name) {
  return name == "at"       ? &place
         : name == "turn"   ? &turn
         : name == "scale"  ? &scale
         : name == "size"   ? &size
         : name == "active" ? &active
                            : nullptr;
}

// Fields that consist of floats.
template <class T>
const Kind floats{sizeof(T) / sizeof(float),
                  [](const void* at) {
                    Numbers value{};
                    // Copies the floats as they lie in memory, so T may hold nothing else. What T
                    // doesn't fill stays 0.
                    std::copy_n(static_cast<const float*>(at), sizeof(T) / sizeof(float), value.begin());
                    return value;
                  },
                  [](void* at, const Numbers& value) {
                    std::copy_n(value.begin(), sizeof(T) / sizeof(float), static_cast<float*>(at));
                  }};
// Rounds to the nearest whole number, halves away from zero: 2.5 becomes 3, where a cast alone
// would give 2.
const Kind whole{
    1, [](const void* at) { return Numbers{static_cast<float>(*static_cast<const int*>(at))}; },
    [](void* at, const Numbers& value) { *static_cast<int*>(at) = static_cast<int>(std::lround(value[0])); }};
const Kind yesOrNo{1, [](const void* at) { return Numbers{*static_cast<const bool*>(at) ? 1.f : 0}; },
                   [](void* at, const Numbers& value) { *static_cast<bool*>(at) = value[0] >= 0.5f; }};

// Compares the addresses of type marks, so a field's type has to match exactly; for others the
// result is null, which the constructor turns into its exception.
const Kind* KindOf(TypeMark type) {
  return type == &typeMark<float>     ? &floats<float>
         : type == &typeMark<Vector2> ? &floats<Vector2>
         : type == &typeMark<Vector3> ? &floats<Vector3>
         : type == &typeMark<Color>   ? &floats<Color>
         : type == &typeMark<int>     ? &whole
         : type == &typeMark<bool>    ? &yesOrNo
                                      : nullptr;
}

}  // namespace

ClipTarget::ClipTarget(Object& object, std::string_view name) : _object(object), _kind(MemberNamed(name)) {
  if (_kind) return;
  // Splits at the last dot: "Text.color" is the field "color" of the component "Text". Without a
  // dot there is no component to look for, and the name fails below.
  size_t dot = name.rfind('.');
  Component* component = dot == name.npos ? nullptr : object.Find(name.substr(0, dot));
  const FieldInfo* field = component ? component->Type().Field(name.substr(dot + 1)) : nullptr;
  _kind = field ? KindOf(field->kind->type) : nullptr;
  if (!_kind) {
    throw std::runtime_error(object.Path() + " has no \"" + std::string(name) + "\"" +
                             (field ? " that is made of numbers" : ""));
  }
  _component = component;
  // A bare address inside the component, valid only while that lives. This is why _component is
  // kept beside it, and why IsGone() has to be asked before reading or writing.
  _field = field->address(*component);
}

Numbers ClipTarget::ReadNear(const Numbers& to) const {
  Numbers value = Read();
  if (_kind == &turn) {
    // From 350 towards 10, (10 - 350) / 360 is about -0.94 and rounds to -1, so the start becomes
    // -10: a way of 20 degrees instead of 340.
    for (size_t i = 0; i < value.size(); ++i) value[i] += std::nearbyint((to[i] - value[i]) / 360) * 360;
  }
  return value;
}

Numbers ClipTarget::With(const Numbers& numbers, size_t count) const {
  if (count == 1 && _kind == &scale) return {numbers[0], numbers[0], numbers[0]};
  // A track may give fewer numbers than its target has: [0, 80] for a place of three leaves z as
  // it is now. This reads the target, so it must not be gone.
  Numbers value = count < Size() ? Read() : Numbers{};
  if (count == 1 && _kind == &turn) {
    value[2] = numbers[0];
  } else {
    std::copy_n(numbers.begin(), count, value.begin());
  }
  return value;
}

}  // namespace tidewheel
