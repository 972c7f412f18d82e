#pragma once

#include "engine/controls/touch/swipe.h"
#include "engine/props/path_mover.h"
#include "engine/ui/assets.h"

namespace tidewheel::legacy {

// Tells in which direction the player has swiped over its object.
class SwipeRecognizer : public Component {
 public:
  SceneEvent<float> OnSwipe;  // degrees: 0 is down, 90 to the right, -90 to the left

 private:
  void Created() override;

  int SwipeTouchCount = 1;
  SwipeEnd SwipeMode = SwipeEnd::WhenLifted;

  BOOST_DESCRIBE_CLASS(SwipeRecognizer, (Component), (OnSwipe), (), (SwipeTouchCount, SwipeMode))
};

// Tells the "outline" material of the picture beside it which part of its texture that shows.
class SpriteOutliner : public Component {
  void Created() override;
  void LateUpdate() override;

  bool UpdateOnlyOnSpriteChange = true;
  std::shared_ptr<Material> _material;  // its own
  Sprite _previous;

  BOOST_DESCRIBE_CLASS(SpriteOutliner, (Component), (), (), (UpdateOnlyOnSpriteChange))
};

// Sends movers on their way, a while after its start, and sets them upright each second.
class PathMoverDelay : public Component {
 public:
  void SetRotation();

 private:
  void Started() override;
  Task<> KeepUprightAsync();

  std::vector<Ref<PathMover>> _pathMovers;
  float delay = 1;  // seconds

  BOOST_DESCRIBE_CLASS(PathMoverDelay, (Component), (SetRotation), (), (_pathMovers, delay))
};

}  // namespace tidewheel::legacy
