#pragma once

#include "slots/titles/marble_vault/ball.h"

namespace tidewheel::marble_vault {

// A wheel that turns a slot at a time, and stops with one at its lowest point, from where the ball falls.
// Each ball is followed by an empty slot.
class DurizOdirOdozevaWheel : public Component {
 public:
  void StartRotating();
  // At the next slot. Nothing falls.
  void StopRotating();
  bool IsRotating() const { return _isRotating; }
  // Stops a wheel at this slot, a turning one or not, and drops its ball into the bucket. Where there is
  // none, a cross blinks.
  Task<> StopRotatingAndDropBall(int ballIndex, Ref<Object> bucket);

  // All balls are back in their slots, and the first one at the lowest point.
  void ResetBalls();
  const std::vector<Ref<DurizOdirOdozevaBall>>& Balls() const { return _balls; }

  void ShowLight();
  void HideLight();

 private:
  void Created() override;
  int Slots() const { return static_cast<int>(_balls.size()); }
  float AngleInterval() const { return 360.f / static_cast<float>(Slots()); }
  float TurnToNext();
  bool IsAtTarget();
  Tween BlinkCross();

  float _ballCenterDistance = 0;
  bool _clockwise = true;
  Ref<Object> _sectorFrame, _sectorCross, _sectorLight;  // at the lowest point
  Ref<Object> _lights;

  std::vector<Ref<DurizOdirOdozevaBall>> _balls;  // by slot
  TweenSequence _turning;
  bool _isRotating = false;
  int _currentIndex = 0;            // of the slot at the lowest point
  std::optional<int> _targetIndex;  // where it is to stop

  BOOST_DESCRIBE_CLASS(DurizOdirOdozevaWheel, (Component), (), (),
                       (_ballCenterDistance, _clockwise, _sectorFrame, _sectorCross, _sectorLight, _lights))
};

}  // namespace tidewheel::marble_vault
