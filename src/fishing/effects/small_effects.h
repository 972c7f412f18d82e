#pragma once

#include "engine/particles/particles.h"

// Each of these does one thing to its own object.
namespace tidewheel::fishing {

class Ef_AutoRotate : public Component {
 public:
  float Speed = 180;

 private:
  void Update() override;

  BOOST_DESCRIBE_CLASS(Ef_AutoRotate, (Component), (Speed), (), ())
};

class Ef_DestroyDelay : public Component {
 public:
  float delay = 1;

 private:
  void Started() override { DestroyAsync().Forget(); }
  Task<> DestroyAsync();

  BOOST_DESCRIBE_CLASS(Ef_DestroyDelay, (Component), (delay), (), ())
};

// Drifts straight on, and turns back to the middle of the world when it has reached an edge.
class Ef_RandomMoveAtScreen : public Component {
 private:
  void Created() override;
  void Update() override;

  float BoundCircleRadius = 1, Speed = 1;
  Vector2 _direction;
  float _untilCheck = 0;

  BOOST_DESCRIBE_CLASS(Ef_RandomMoveAtScreen, (Component), (), (), (BoundCircleRadius, Speed))
};

// Now and then a gush of bubbles, from somewhere towards the middle of the world.
class Ef_BubbleManager : public Component {
 private:
  void Started() override { GushAsync().Forget(); }
  Task<> GushAsync();

  Ref<Particles> Par_Bubble;  // they rise along its up axis

  BOOST_DESCRIBE_CLASS(Ef_BubbleManager, (Component), (), (), (Par_Bubble))
};

// Its camera shows just the world, or one screen of it, in any window.
class Ef_CameraAspectSettor : public Component {
 private:
  void Created() override;

  bool IsAffectByScreenNum = true;

  BOOST_DESCRIBE_CLASS(Ef_CameraAspectSettor, (Component), (), (), (IsAffectByScreenNum))
};

// Hides the mouse's cursor while it is there.
class Ef_HideCursor : public Component {
 private:
  void Enabled() override;
  void Disabled() override;

  BOOST_DESCRIBE_CLASS(Ef_HideCursor, (Component), (), (), ())
};

// After a delay, grows from nothing to a little more than its size, and settles.
class PopAnimation : public Component {
 private:
  void Started() override { PopAsync().Forget(); }
  Task<> PopAsync();

  float delayTime = 0.5f;
  float ScaleX = 0, ScaleY = 0;  // to begin with

  BOOST_DESCRIBE_CLASS(PopAnimation, (Component), (), (), (delayTime, ScaleX, ScaleY))
};

// Templates know it by these two names.
class coin_script : public PopAnimation {
  BOOST_DESCRIBE_CLASS(coin_script, (PopAnimation), (), (), ())
};

class text_c : public PopAnimation {
  BOOST_DESCRIBE_CLASS(text_c, (PopAnimation), (), (), ())
};

// A copy of the template just above a seat's gun.
Object& MakeSignAbove(Object& seat, const Object& prefab);

// A copy of a template that removes itself: where this object is, before all fish.
void DropEffect(const Object& prefab, const Object& on);
// An empty object of the game's, which goes after so many seconds.
Object& MakeForAWhile(const std::string& name, float seconds);

}  // namespace tidewheel::fishing
