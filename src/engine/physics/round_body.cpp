#include "engine/physics/round_body.h"

#include "engine/task/loop.h"

namespace tidewheel {
namespace {

// In parts of its radius: from where on it touches, and has parted again.
constexpr float touch = 0.005f, parted = 0.1f;

float Dot(Vector2 a, Vector2 b) { return a.x * b.x + a.y * b.y; }

// Places and surfaces in the world, as seen by the parent of an object.
struct Around {
  explicit Around(const Object& object) {
    if (!object.Parent()) return;
    toWorld = object.Parent()->ToWorld();
    toLocal = toWorld.Inverse();
  }
  Trigger::Surface Surface(const Trigger& trigger, Vector2 at) const {
    auto [normal, distance] = trigger.SurfaceFrom(toWorld.Point(at).XY());
    Vector2 way = (toLocal.Point(normal) - toLocal.Point({})).XY();
    float scale = way.Length();
    return {way * (1 / scale), distance * scale};
  }

  Matrix toWorld, toLocal;
};

}  // namespace

void RoundBody::Fall(Vector2 speed) {
  _isFalling = true;
  _speed = speed;
  _at = _before = GetObject().LocalPosition().XY();
  _touching.clear();
}

void RoundBody::Rest() {
  if (!std::exchange(_isFalling, false)) return;
  _speed = {};
  GetObject().SetLocalPosition({_at.x, _at.y, GetObject().LocalPosition().z});
}

void RoundBody::FixedUpdate() {
  if (!_isFalling) return;
  constexpr int mostContacts = 8;
  _before = _at;
  auto left = static_cast<float>(Time::FixedStep());
  _speed = _speed + gravity * left;
  for (int i = 0; i < mostContacts && _isFalling && left > 0; ++i) {
    const float whole = _speed.Length() * left;
    if (whole <= 0) break;
    float length = whole;
    Obstacle met = Move(_speed * (left / whole), length);
    if (!met.trigger) break;
    left *= length / whole;
    _speed = _speed - met.normal * (Dot(_speed, met.normal) * (1 + bounce));
    Touch(met.trigger);
  }
  ForgetParted();
}

void RoundBody::Update() {
  if (!_isFalling) return;
  auto part = static_cast<float>((Time::Now() - Time::Fixed()) / Time::FixedStep());
  Vector2 shown = _before + (_at - _before) * std::clamp(part, 0.f, 1.f);
  GetObject().SetLocalPosition({shown.x, shown.y, GetObject().LocalPosition().z});
}

// Of what lies on that side of it.
RoundBody::Obstacle RoundBody::NearestOn(Vector2 way) const {
  constexpr float along = -1e-4f;
  const Around around(GetObject());
  Obstacle nearest;
  for (Trigger* each : Trigger::InGroup(meets)) {
    if (&each->GetObject() == &GetObject()) continue;
    auto [normal, distance] = around.Surface(*each, _at);
    if (Dot(way, normal) >= along || (nearest.trigger && distance - radius >= nearest.distance)) continue;
    nearest = {each, normal, distance - radius};
  }
  return nearest;
}

// Goes as far as nothing can be in its way, again and again, until it touches what it gives back. What is
// left of the length then remains.
RoundBody::Obstacle RoundBody::Move(Vector2 way, float& length) {
  constexpr int most = 100;
  for (int i = 0; i < most; ++i) {
    Obstacle next = NearestOn(way);
    if (next.trigger && next.distance <= radius * touch) {
      if (next.distance < 0) _at = _at - next.normal * next.distance;  // the other has moved into it
      return next;
    }
    float step = next.trigger ? std::min(next.distance, length) : length;
    _at = _at + way * step;
    length -= step;
    if (length <= 0) break;
  }
  return {};
}

void RoundBody::Touch(const Ref<Trigger>& trigger) {
  if (std::ranges::find(_touching, trigger) != _touching.end()) return;
  _touching.push_back(trigger);
  Met.Raise(*trigger);
  if (trigger) trigger->Hit.Raise(*this);
}

void RoundBody::ForgetParted() {
  const Around around(GetObject());
  std::erase_if(_touching, [&](const Ref<Trigger>& each) {
    return !each || !each->IsRunning() || around.Surface(*each, _at).distance > radius * (1 + parted);
  });
}

}  // namespace tidewheel
