/*
 * Keeps the running triggers in lists by group name and tells how near a point or circle is to
 * their capsules. A trigger joins its list when it is enabled and leaves it when disabled; casts
 * and sensors walk that list. SurfaceFrom holds the exact geometry that both rest on. A sensor
 * first passes over far triggers by bounding circles, which the group measures once a frame for
 * all its sensors.
 */
#include "engine/physics/trigger.h"

#include <algorithm>
#include <map>

#include "engine/task/loop.h"

namespace tidewheel {

namespace {

float ScaleOf(const Matrix& place) { return Vector2{place.m[0], place.m[4]}.Length(); }

}  // namespace

// The running triggers of one name.
class Trigger::Group {
 public:
  struct Circle {
    Vector2 center;
    float radius;
  };

  // Makes an empty group for a name not seen before. Groups are never erased, and a map doesn't
  // move its entries, so the reference stays good.
  static Group& Named(const std::string& name) {
    static std::map<std::string, Group> groups;
    return groups[name];
  }

  void Add(Trigger& trigger) {
    _members.push_back(&trigger);
    // Sensors match bounds to members by index, so a changed list has to be measured anew even
    // within a frame.
    _measuredIn = -1;
  }
  void Remove(Trigger& trigger) {
    std::erase(_members, &trigger);
    _measuredIn = -1;
  }
  const std::vector<Trigger*>& Members() const { return _members; }

  // Around each member, side by side in memory: all sensors of a frame go through the same.
  const std::vector<Circle>& Bounds() {
    if (std::exchange(_measuredIn, Time::Frame()) == Time::Frame()) return _bounds;
    _bounds.clear();
    for (const Trigger* each : _members) {
      const Matrix& place = each->GetObject().ToWorld();
      // Half the length covers the whole capsule only while size.y is no more than size.x.
      _bounds.push_back({place.Point(each->center).XY(), ScaleOf(place) * each->size.x / 2});
    }
    return _bounds;
  }

 private:
  std::vector<Trigger*> _members;
  std::vector<Circle> _bounds;
  int64_t _measuredIn = -1;  // the frame
};

// Both look the group up by the field, so it must not change while the trigger is enabled: the old
// list would keep the pointer.
void Trigger::Enabled() { Group::Named(group).Add(*this); }
void Trigger::Disabled() { Group::Named(group).Remove(*this); }

const std::vector<Trigger*>& Trigger::InGroup(const std::string& group) {
  return Group::Named(group).Members();
}

Trigger::Surface Trigger::SurfaceFrom(Vector2 point) const {
  const Matrix& place = GetObject().ToWorld();
  Vector2 reach{std::max(size.x - size.y, 0.f) / 2, 0};
  Vector2 tail = place.Point(center - reach).XY(), spine = place.Point(center + reach).XY() - tail;
  Vector2 from = point - tail;
  float square = spine.x * spine.x + spine.y * spine.y;
  // How far along the spine the nearest point lies, from 0 to 1; a circle has no spine and stays
  // at 0. With size 4 by 2 around the origin at scale 1, the spine goes from -1 to 1. Seen from
  // (3, 0) this is 8 / 4, held to 1, and the surface is 2 - 1 = 1 away.
  float along = square > 0 ? std::clamp((from.x * spine.x + from.y * spine.y) / square, 0.f, 1.f) : 0;
  Vector2 away = from - spine * along;
  float distance = away.Length();
  Vector2 normal = distance > 0 ? away * (1 / distance) : Vector2{0, 1};
  return {normal, distance - ScaleOf(place) * size.y / 2};
}

std::vector<Trigger*> Trigger::SphereCast(const std::string& group, Vector2 center, float radius) {
  std::vector<Trigger*> met;
  for (Trigger* each : Group::Named(group).Members()) {
    if (each->Touches(center, radius)) met.push_back(each);
  }
  std::ranges::stable_sort(met, {}, [](const Trigger* each) { return each->GetObject().Position().z; });
  return met;
}

void Sensor::LateUpdate() {
  Trigger::Group& group = Trigger::Group::Named(meets);
  const Matrix& place = GetObject().ToWorld();
  const Vector2 at = place.Point({}).XY();
  const float reach = radius * ScaleOf(place);

  std::vector<Ref<Trigger>> touching;
  const auto& bounds = group.Bounds();
  for (size_t i = 0; i < bounds.size(); ++i) {
    float x = bounds[i].center.x - at.x, y = bounds[i].center.y - at.y, within = bounds[i].radius + reach;
    if (x * x + y * y > within * within) continue;
    if (group.Members()[i]->Touches(at, reach)) touching.push_back(group.Members()[i]);
  }

  // Stored before handlers run, and walked as a copy: a handler that switches the sensor off
  // empties _touching.
  const auto before = std::exchange(_touching, touching);
  for (const Ref<Trigger>& each : touching) {
    if (!IsRunning()) return;
    if (each && each->IsRunning() && std::ranges::find(before, each) == before.end()) Entered.Raise(*each);
  }
}

}  // namespace tidewheel
