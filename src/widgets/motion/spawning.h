#pragma once

#include "engine/object/object.h"

// Things that come and go in real time, whatever the speed of the game.
namespace tidewheel::widgets {

// Lets copies of a sample appear below its object, one each time when the period has passed. They are its
// children, for good, unless they have an AutoKill.
class CoinController : public Component {
 private:
  void Started() override;
  void Update() override;
  void Make();

  Ref<Object> CoinSample;
  float Period = 1;  // seconds
  double _time = 0;

  BOOST_DESCRIBE_CLASS(CoinController, (Component), (), (), (CoinSample, Period))
};

// Destroys its object after a while.
class AutoKill : public Component {
 private:
  void Started() override;
  void Update() override;

  float Period = 5;  // seconds
  double _time = 0;

  BOOST_DESCRIBE_CLASS(AutoKill, (Component), (), (), (Period))
};

}  // namespace tidewheel::widgets
