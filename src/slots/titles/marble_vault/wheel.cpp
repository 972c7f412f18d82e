/*
 * Lays out the slots in a ring and turns the wheel step by step until a chosen one is lowest.
 * TurnToNext advances _currentIndex as each step begins, and IsAtTarget then decides whether that
 * step is the last. Stopping therefore only changes state that the running turn reads: a target,
 * or a cleared _isRotating.
 */
#include "slots/titles/marble_vault/wheel.h"

#include <numbers>

#include "slots/legacy/scenery/audio_helper.h"
#include "slots/titles/marble_vault/stepwise_turn.h"

namespace tidewheel::marble_vault {

void DurizOdirOdozevaWheel::Created() {
  // Five balls make ten slots of 36 degrees, with the balls at even numbers.
  for (auto* ball : GetObject().GetAllInChildren<DurizOdirOdozevaBall>(true))
    _balls.insert(_balls.end(), {ball, nullptr});
  ResetBalls();
}

void DurizOdirOdozevaWheel::ResetBalls() {
  _turning.Kill();
  _isRotating = false;
  _targetIndex.reset();
  _currentIndex = 0;
  GetObject().SetLocalAngles({});
  for (int slot = 0; slot < Slots(); ++slot) {
    if (!_balls[slot]) continue;
    // Slot 0 lies at 270 degrees, the lowest point. With ten slots, slot 2 lies at 198, and
    // turning the wheel by 72 brings it down.
    const float degrees = 270 - static_cast<float>(slot) * AngleInterval();
    const float angle = degrees * std::numbers::pi_v<float> / 180;
    Object& ball = _balls[slot]->GetObject();
    _balls[slot]->ResetPhysics();
    ball.SetParent(&GetObject(), Object::Keep::LocalPlace);
    ball.SetLocalAngles({});
    ball.SetLocalPosition({_ballCenterDistance * std::cos(angle), _ballCenterDistance * std::sin(angle), 0});
    _balls[slot]->SetAngles({180 - degrees, 90, 0});
  }
}

float DurizOdirOdozevaWheel::TurnToNext() {
  // Adding Slots() - 1 goes back by one without a negative remainder: of ten, 0 leads to 9.
  _currentIndex = (_currentIndex + (_clockwise ? 1 : Slots() - 1)) % Slots();
  return AngleInterval() * static_cast<float>(_currentIndex);
}

// An empty target equals no index, so a wheel without one turns until _isRotating is cleared.
bool DurizOdirOdozevaWheel::IsAtTarget() { return !_isRotating || _currentIndex == _targetIndex; }

void DurizOdirOdozevaWheel::StartRotating() {
  if (Slots() == 0) return;
  _turning.Kill();
  _isRotating = true;
  _targetIndex.reset();
  _turning = StepwiseTurn{
      &GetObject(), 0.12, [this] { return TurnToNext(); },
      [this] {
        return IsAtTarget();
      }}.Play();
}

void DurizOdirOdozevaWheel::StopRotating() { _isRotating = false; }

Task<> DurizOdirOdozevaWheel::StopRotatingAndDropBall(int ballIndex, Ref<Object> bucket) {
  if (!_isRotating) StartRotating();
  // Set after StartRotating, which clears it. It must be a slot of this wheel, or the turn finds
  // no end.
  _targetIndex = ballIndex;
  co_await _turning;
  // Reaching the target leaves the flag set.
  _isRotating = false;
  if (Ref<DurizOdirOdozevaBall> ball = _balls.at(ballIndex)) {
    legacy::FireAudioEventSafely("sky_ball_drop_ball");
    co_await ball->Drop(bucket);
  } else {
    legacy::FireAudioEventSafely("sky_ball_no_ball");
    _sectorLight->SetActive(false);
    co_await BlinkCross();
  }
}

Tween DurizOdirOdozevaWheel::BlinkCross() {
  auto show = [cross = _sectorCross](bool isShown) { return [=] { cross->SetActive(isShown); }; };
  return MakeSequence().Append(show(true)).Wait(0.2).Append(show(false)).Wait(0.2).SetLoops(3);
}

void DurizOdirOdozevaWheel::ShowLight() {
  for (const Ref<Object>& each : {_lights, _sectorFrame, _sectorLight}) each->SetActive(true);
}

void DurizOdirOdozevaWheel::HideLight() {
  for (const Ref<Object>& each : {_lights, _sectorFrame}) each->SetActive(false);
}

}  // namespace tidewheel::marble_vault
