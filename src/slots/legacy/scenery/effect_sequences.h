#pragma once

#include "engine/object/object.h"
#include "engine/tween/sequence.h"
#include "slots/framework/game_data_source.h"

// Effects that titles put together from their own objects.
namespace tidewheel::legacy {

// A coin that is thrown up, falls, and is gone: after 5 s, or when it is hidden. The template "slots/coin" is
// one.
class TDCoin : public Component {
 public:
  void RenderMove();

 private:
  void Update() override;
  void Disabled() override;

  Vector3 _speed, _turning;  // units and degrees a second
  double _seconds = 0;       // in the air
  bool _isMoving = false;

  BOOST_DESCRIBE_CLASS(TDCoin, (Component), (RenderMove), (), ())
};

// Hides it for half of the time, and shows it for the rest, so many times.
TweenSequence BlinkEffect(Ref<Object> object, double secondsForOneLoop, int loopTimes);
// Shows it for so long, with a sound at the start and at the end. Then the free spins that the last result
// has brought count.
TweenSequence ActiveForDurationEffect(slots::GameDataSource& game, Ref<Object> object, double duration,
                                      std::string soundAtStart = "", std::string soundAtStop = "");
// Throws coins, one each time when this many seconds have passed: copies of this one, from where it is.
TweenSequence CoinSpringEffect(Ref<TDCoin> coin, double duration, double repeatRate);

}  // namespace tidewheel::legacy
