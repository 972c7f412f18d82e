#pragma once

#include "engine/object/object.h"

namespace tidewheel::ranks {

// On the canvas of a window: keeps what has its own place in the order of drawing, such as an effect, in
// front of that window.
class SetAnimationLayer : public Component {
 public:
  // For what has been put below it since it was shown.
  void SetLayer();

 private:
  void Enabled() override { SetLayer(); }
  void Update() override;
  void LateUpdate() override;
  void Raise(const Object& object) const;

  std::vector<Ref<Object>> _animationControllableObjects;  // raised in each frame: clips set their orders
  bool _sameLayer = false;                                 // all take the window's layer, too
  bool _haveUpdatedControllable = false;
  int _popUpLayer = 0;

  BOOST_DESCRIBE_CLASS(SetAnimationLayer, (Component), (), (), (_animationControllableObjects, _sameLayer))
};

}  // namespace tidewheel::ranks
