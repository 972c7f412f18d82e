/*
 * Steers swimmers frame by frame: lone fish that turn at random, and followers that copy or drift
 * after a leader. Timed waits and turns run on OwnFrameTime, which is 0 during a pause, so a
 * paused task keeps looping without getting on. A follower in a queue hears of its leader's turns
 * through EvtRotateStart; one in a flock reads his place and heading anew in Update.
 */
#include "fishing/game/fish_ai.h"

#include "fishing/base/over_time.h"
#include "fishing/base/plane.h"

namespace tidewheel::fishing {

namespace {

// What a member of a flock makes its heading of.
constexpr float leaderWeight = 384, swayWeight = 96;
constexpr float swaySeconds = 1, swaySpeed = 180;

}  // namespace

void IFishAI::Created() { _swimmer = GetObject().GetNeeded<Swimmer>(); }

float IFishAI::OwnFrameTime() const { return _isPaused ? 0 : FrameTime(); }

Task<> IFishAI::WaitAsync(float seconds) {
  for (; seconds > 0; seconds -= OwnFrameTime()) co_await NextFrame();
}

float Wandering::NextAngle() const { return RandomWithin(RotateAngleRndRange); }
float Wandering::NextPause() const { return RotateInterval + RandomWithin(RotateIntervalRndRange); }

void FishAI_FreeSwimSingle::Update() {
  _untilTurn -= OwnFrameTime();
  if (_untilTurn >= 0) return;
  _swimmer->Rotate(NextAngle());
  _untilTurn = NextPause();
}

Task<> FishAI_XiaoChouSingle::SwimAsync() {
  for (;;) {
    // Gives up a frame in each round, so the loop can't spin on the spot when its waits come out
    // as 0.
    co_await NextFrame();
    co_await WaitAsync(NextPause());
    const float speed = _swimmer->Speed;
    // This is 0.9 of the time to a full stop: from 100 at 20 a second it brakes for 4.5 s, down to
    // about 10.
    co_await SlowDownAsync(speed / Accel * 0.9f);

    const float angle = NextAngle(), turnTime = std::abs(angle) / _swimmer->RotateSpd;
    TurnAsync(angle, turnTime).Forget();
    co_await SlowDownAsync(turnTime * 0.2f);

    while (_swimmer->Speed < speed) {
      co_await NextFrame();
      _swimmer->Speed = std::min(_swimmer->Speed + 2 * Accel * OwnFrameTime(), speed);
    }
  }
}

Task<> FishAI_XiaoChouSingle::SlowDownAsync(float seconds) {
  for (; seconds > 0; seconds -= OwnFrameTime()) {
    co_await NextFrame();
    _swimmer->Speed = std::max(_swimmer->Speed - Accel * OwnFrameTime(), 0.f);
  }
}

Task<> FishAI_XiaoChouSingle::TurnAsync(float angle, float seconds) {
  const Quaternion from = GetObject().LocalRotation();
  for (float left = seconds; left > 0;) {
    co_await NextFrame();
    left = std::max(left - OwnFrameTime(), 0.f);
    // Fast first, then easing out: at half time 1 - 0.25, three quarters of the angle, is done.
    // With 0 seconds the loop isn't entered, so nothing is divided by 0.
    GetObject().SetLocalRotation(from * AboutZ(angle * (1 - left * left / (seconds * seconds))));
  }
}

void FishAI_Follow::SetTarget(Swimmer& leader) {
  _leaderTurns =
      leader.EvtRotateStart.Subscribe(*this, [this](float angle) { TurnLaterAsync(angle).Forget(); });
}

// Each turn of the leader waits in a task of its own, so the next may come before this one is
// carried out.
Task<> FishAI_Follow::TurnLaterAsync(float angle) {
  co_await WaitAsync(DistanceToLeader / _swimmer->Speed);
  _swimmer->Rotate(angle);
}

void FishAI_Flock::Started() {
  if (_leader)
    _cohesionDistance = DistanceToLeader + _leader->BoundCircleRadius + _swimmer->BoundCircleRadius;
  _swayAngle = Random::Float(0, 360);
  BeginSway();
}

void FishAI_Flock::BeginSway() {
  _swayLeft = swaySeconds;
  _restLeft = Random::Float(0.1f, 2.5f);
  _swaySpeed = RandomBool() ? swaySpeed : -swaySpeed;
}

void FishAI_Flock::Update() {
  if (IsPaused() || !_leader) return;
  const Object& leader = _leader->GetObject();
  const Vector2 toLeader = (leader.Position() - GetObject().Position()).XY();
  // The pull grows with the square of the distance: with a _cohesionDistance of 100 it is 100 long
  // at 100, and 400 at 200, where it outweighs the leader's 384.
  GetObject().SetRotation(RightToRotation(leader.Right().XY() * leaderWeight +
                                          toLeader * (toLeader.Length() / _cohesionDistance) +
                                          DirectionOf(_swayAngle) * swayWeight));
  if (_swayLeft > 0) {
    _swayLeft -= FrameTime();
    _swayAngle += _swaySpeed * FrameTime();
  } else if ((_restLeft -= FrameTime()) < 0) {
    BeginSway();
  }
}

}  // namespace tidewheel::fishing
