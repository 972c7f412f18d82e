#pragma once

#include "engine/lists/scroll_area.h"
#include "engine/tween/tween.h"
#include "engine/ui/graphics/graphic.h"

// Things that move by themselves while they are shown.
namespace tidewheel::widgets {

class AutoRotate : public Component {
 private:
  void Update() override;

  std::vector<Ref<Object>> transforms;  // all turn together, while one of them is active
  float rotateSpeed = 120;              // degrees a second

  BOOST_DESCRIBE_CLASS(AutoRotate, (Component), (), (), (transforms, rotateSpeed))
};

// Moves a scroll area from end to end.
class AutoScroller : public Component {
 private:
  void Update() override;

  Ref<ScrollArea> scrollRect;
  float speed = 0.1f;  // parts of the way a second

  BOOST_DESCRIBE_CLASS(AutoScroller, (Component), (), (), (scrollRect, speed))
};

// Puts something on a circle around its parent, turned outwards.
class CirclePositionSetter : public Component {
 public:
  // Clockwise from the top, once around from 0 to 1.
  void Set(float progress);

 private:
  Ref<Object> target;
  float length = 0;

  BOOST_DESCRIBE_CLASS(CirclePositionSetter, (Component), (Set), (), (target, length))
};

// Wanders about its place, each time on another way.
class RandomPosition : public Component {
 private:
  void Started() override;
  void Update() override;

  float x = 1, y = 2, z = 3;  // how far
  Vector3 _range;             // where on its way it begins

  BOOST_DESCRIBE_CLASS(RandomPosition, (Component), (), (), (x, y, z))
};

// Opens a window with a small spring.
class OpeningSpring : public Component {
 private:
  void Enabled() override;
  void Disabled() override;

  Ref<Object> panel;    // grows into its place
  Ref<Graphic> dimmer;  // fades in behind it
  Tween _growing, _fading;

  BOOST_DESCRIBE_CLASS(OpeningSpring, (Component), (), (), (panel, dimmer))
};

}  // namespace tidewheel::widgets
