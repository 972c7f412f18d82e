#pragma once

#include "engine/object/object.h"
#include "engine/tween/sequence.h"
#include "shell/game_object_factory.h"

// Effects that titles put together from their own objects.
namespace tidewheel::legacy {

// Hides it for half of the time, and shows it for the rest, so many times.
TweenSequence BlinkEffect(Ref<Object> object, double secondsForOneLoop, int loopTimes);
// Shows it for so long, with a sound at the start and at the end.
TweenSequence ActiveForDurationEffect(Ref<Object> object, double duration, std::string soundAtStart,
                                      std::string soundAtStop);
// Throws coins, one each time when this many seconds have passed: copies of the content's "CoinForSpring".
TweenSequence CoinSpringEffect(shell::GameObjectFactory& objects, double duration, double repeatRate);

// A coin that is thrown up, falls, and is gone.
class TDCoin : public Component {
 public:
  void RenderMove();

 private:
  void Update() override;

  Vector3 _speed, _turning;  // units and degrees a second
  int _frames = 0;
  bool _isMoving = false;

  BOOST_DESCRIBE_CLASS(TDCoin, (Component), (RenderMove), (), ())
};

}  // namespace tidewheel::legacy
