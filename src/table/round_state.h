#pragma once

#include "table/bets/betting.h"

namespace tidewheel::table {

// Counts whole seconds down to "0S".
class StateCountdown : public Component {
 public:
  // In place of the count under way. What is below 1 stays.
  void Set(int seconds);
  Stream<bool> IsTimeUp() const;

 private:
  void Created() override;

  Ref<Text> text;
  Property<int> _count;
  Subscription _timer;

  BOOST_DESCRIBE_CLASS(StateCountdown, (Component), (), (), (text))
};

// Betting is open exactly while the server calls the round's phase "betting".
class GameStateController : public Component {
 private:
  void Created() override;
  void SyncGameState(const Json& event);

  Ref<StateCountdown> countdown;
  Ref<BetController> betController;
  Injected<net::EventHandleMethodMap> _events;

  BOOST_DESCRIBE_CLASS(GameStateController, (Component), (), (), (countdown, betController, _events))
};

}  // namespace tidewheel::table
