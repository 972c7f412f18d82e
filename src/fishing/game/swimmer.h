#pragma once

#include "engine/object/object.h"
#include "engine/stream/event.h"

namespace tidewheel::fishing {

// Moves its object along its right axis, and says when that has left its live area. At first it stands.
class Swimmer : public Component {
 public:
  enum class State { Stop, Swim };

  void Go() { _state = State::Swim; }
  void StopImm() { _state = State::Stop; }
  State CurrentState() const { return _state; }
  // Begins a turn, in place of one that is under way. It slows down, and ends a little short of the angle.
  void Rotate(float angle);

  // The live area is the world, and so many of its radii around that.
  void SetLiveDimension(float radiusMulti);
  bool IsInLiveArea() const { return _liveArea.Contains(GetObject().Position().XY()); }
  bool IsInWorld() const;

  // Its size and speeds; the other gets the usual live area for that size.
  void CopyDataTo(Swimmer& other) const;

  Event<float> EvtRotateStart;
  Event<> EvtSwimOutLiveArea;  // five times a second

  float BoundCircleRadius = 1;
  float Speed = 1;
  float RotateSpd = 180;  // at the beginning of a turn

 private:
  static constexpr float checkLiveInterval = 0.2f;

  void Created() override;
  void Update() override;
  void Turn(float seconds);

  State _state = State::Stop;
  Rect _liveArea;
  float _untilCheck = checkLiveInterval;
  float _turn = 0, _turned = 0;  // degrees; the first is 0 when it goes straight

  BOOST_DESCRIBE_CLASS(Swimmer, (Component), (BoundCircleRadius, Speed, RotateSpd), (), ())
};

// For swimmers that are no fish.
class DestroyWhenSwimmerOut : public Component {
 private:
  void Created() override;

  BOOST_DESCRIBE_CLASS(DestroyWhenSwimmerOut, (Component), (), (), ())
};

// For swimmers that come from far outside: once in the world, they get the usual live area.
class FishDimenSetWhenEnterWorld : public Component {
 private:
  void Created() override;
  void Update() override;

  Ref<Swimmer> _swimmer;

  BOOST_DESCRIBE_CLASS(FishDimenSetWhenEnterWorld, (Component), (), (), ())
};

}  // namespace tidewheel::fishing
