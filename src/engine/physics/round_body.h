#pragma once

#include "engine/physics/trigger.h"

namespace tidewheel {

// A round body that falls, and that the triggers of a group turn aside, however fast it is. It moves in fixed
// steps and in units of its object's parent: so it takes the same way at any frame rate and on any screen.
// In between it is shown on its way from one step to the next.
class RoundBody : public Component {
 public:
  // From where its object is, until it is told to rest.
  void Fall(Vector2 speed = {});
  void Rest();
  bool IsFalling() const { return _isFalling; }
  Vector2 Speed() const { return _speed; }

  // Once for each contact, until the two have parted. A handler may have it rest, and take either away.
  Event<Trigger&> Met;

 private:
  // What it would run into, as its parent sees it.
  struct Obstacle {
    Ref<Trigger> trigger;
    Vector2 normal;
    float distance = 0;
  };

  void Disabled() override { Rest(); }
  void FixedUpdate() override;
  void Update() override;
  Obstacle NearestOn(Vector2 way) const;
  Obstacle Move(Vector2 way, float& length);
  void Touch(const Ref<Trigger>& trigger);
  void ForgetParted();

  std::string meets;
  float radius = 1;
  Vector2 gravity{0, -1000};
  float bounce = 0.4f;  // the part of its speed that a trigger sends back

  bool _isFalling = false;
  Vector2 _speed, _at, _before;  // the last one a step ago
  std::vector<Ref<Trigger>> _touching;

  BOOST_DESCRIBE_CLASS(RoundBody, (Component), (), (), (meets, radius, gravity, bounce))
};

}  // namespace tidewheel
