/*
 * Moves objects a little in each frame, scaled by the time since the last one, so that the speed
 * doesn't depend on the frame rate. CirclePositionSetter moves only when it is told its progress,
 * and OpeningSpring leaves its movement to two tweens in real time.
 */
#include "widgets/motion/motions.h"

#include <numbers>

#include "engine/base/random.h"
#include "engine/task/loop.h"
#include "engine/ui/show_tweens.h"

namespace tidewheel::widgets {

void AutoRotate::Update() {
  // Objects that are gone leave the list first, because the lines below use each entry unchecked.
  // An empty list then ends the method at the next line.
  std::erase_if(transforms, [](const Ref<Object>& each) { return !each; });
  if (std::ranges::none_of(transforms, [](const Ref<Object>& each) { return each->IsActive(); })) return;
  float way = rotateSpeed * static_cast<float>(Time::Delta());
  for (const Ref<Object>& each : transforms) {
    each->SetLocalRotation(each->LocalRotation() * Quaternion::FromAngles({0, 0, way}));
  }
}

void AutoScroller::Update() {
  float place = scrollRect->Fraction();
  // The end decides the sign, instead of turning it round, so a second frame at the same end can't
  // send it back.
  if (place >= 1) speed = -std::abs(speed);
  if (place <= 0) speed = std::abs(speed);
  scrollRect->SetFraction(std::clamp(place + speed * static_cast<float>(Time::Delta()), 0.f, 1.f));
}

void CirclePositionSetter::Set(float progress) {
  float angle = progress * 2 * std::numbers::pi_v<float>;
  // Sine for x and cosine for y start at the top: a progress of 0.25 gives (length, 0) and an
  // angle of -90.
  target->SetLocalPosition({std::sin(angle) * length, std::cos(angle) * length});
  target->SetLocalAngles({0, 0, -progress * 360});
}

void RandomPosition::Started() { _range = {Random::Float(0, x), Random::Float(0, y), Random::Float(0, z)}; }

void RandomPosition::Update() {
  constexpr float slowness = 60;
  auto time = static_cast<float>(Time::Now());
  // The sine gives a speed, not a place, so each frame adds to where the object is now. The
  // offsets in _range shift the three waves against each other.
  Vector3 speed{std::sin(time + _range.x) * x, std::sin(time + _range.y) * y, std::sin(time + _range.z) * z};
  GetObject().SetPosition(GetObject().Position() + speed * (static_cast<float>(Time::Delta()) / slowness));
}

void OpeningSpring::Enabled() {
  constexpr double grow = 0.35, fade = 0.15;
  _growing = TweenScale(panel, From{panel->LocalScale() * 0.85f}, grow).SetEase(Ease::Spring).SetRealTime();
  _fading = TweenAlpha(dimmer, From{0.f}, fade).SetRealTime();
}

void OpeningSpring::Disabled() {
  // Enabled takes the panel's scale at that moment as full size. Were a tween left halfway, the
  // next opening would start from a smaller panel and end there.
  _growing.Complete();
  _fading.Complete();
}

}  // namespace tidewheel::widgets
