/*
 * Lets a ball fall into a bucket, roll on its way and come to rest. Drop starts the fall and waits
 * for its end, Update turns the sphere meanwhile, and OnCollisionEnter ends the fall by resting
 * the body, which is what Drop waits for.
 */
#include "slots/titles/marble_vault/ball.h"

#include <numbers>

#include "engine/base/log.h"
#include "engine/base/random.h"
#include "engine/task/waits.h"
#include "engine/ui/show_tweens.h"
#include "slots/legacy/scenery/audio_helper.h"

namespace tidewheel::marble_vault {

void DurizOdirOdozevaBall::ResetPhysics() {
  Body().Rest();
  _settling.Kill();
  GetObject().Get<Trigger>()->SetOn(false);
}

void DurizOdirOdozevaBall::OnCollisionEnter(const Trigger& other) {
  const bool isBall = other.GetObject().Get<DurizOdirOdozevaBall>() != nullptr;
  // Walls and the like don't end the fall; the body goes on falling.
  if (!isBall && other.GetObject().Name() != "Bottom") return;
  legacy::FireAudioEventSafely(isBall ? "sky_ball_ball_ball" : "sky_ball_bucket_ball");
  Body().Rest();
}

Task<> DurizOdirOdozevaBall::Drop(Ref<Object> bucket) {
  constexpr double longestFall = 5;
  Object& sphere = Sphere().GetObject();
  // The new parent and the reset local rotation would make the sphere jump, so its rotation is
  // kept and put back.
  const Quaternion seen = sphere.Rotation();
  GetObject().SetParent(bucket.Get());
  GetObject().SetLocalRotation({});
  sphere.SetRotation(seen);

  const Subscription meeting =
      Body().Met.Subscribe([this](const Trigger& other) { OnCollisionEnter(other); });
  Body().Fall({Random::Float(-sideways, sideways), 0});
  const double end = Time::Now() + longestFall;
  co_await Until([this, end] { return !Body().IsFalling() || Time::Now() >= end; });
  if (Body().IsFalling()) {
    LogError("DurizOdirOdozevaBall", "\"{}\" has met no floor", GetObject().Name());
    Body().Rest();
    GetObject().SetLocalPosition({});
  }
  GetObject().Get<Trigger>()->SetOn(true);
  _settling = TweenRotation(&sphere, Quaternion::FromAngles({-60, 0, 90}), 0.5);
}

// It rolls on what lies behind it.
void DurizOdirOdozevaBall::Update() {
  if (!Body().IsFalling()) return;
  const Vector2 way = Body().Speed() * static_cast<float>(Time::Delta());
  const float length = way.Length();
  if (length <= 0) return;
  // Way divided by radius is the angle in radians: a ball 40 wide that moves 10 turns by 10 / 20 =
  // 0.5, about 28.6 degrees.
  const float degrees = length / (GetObject().Size().x / 2) * 180 / std::numbers::pi_v<float>;
  Object& sphere = Sphere().GetObject();
  // The axis lies in the plane, square to the way. As the new turn stands on the left, it is about
  // the parent's axes, however far the sphere has rolled.
  sphere.SetLocalRotation(Quaternion::FromAxis({way.y / length, -way.x / length, 0}, degrees) *
                          sphere.LocalRotation());
}

}  // namespace tidewheel::marble_vault
