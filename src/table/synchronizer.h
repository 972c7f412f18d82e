#pragma once

#include "net/events/event_queue_runner.h"
#include "table/dealer.h"

namespace tidewheel::table {

// Makes the table what a snapshot says, whatever was going on there.
class BaccaratSynchronizer : public Component {
 private:
  void Created() override;
  void Sync(const Json& snapshot);

  Ref<BaccaratDealer> dealer;
  Ref<BetRenderer> betRenderer;
  Injected<net::EventHandleMethodMap> _events;

  BOOST_DESCRIBE_CLASS(BaccaratSynchronizer, (Component), (), (), (dealer, betRenderer, _events))
};

// Spells out the one event in which older servers tell a whole round. The events that it makes are not the
// dealer's: a server that sends both forms would have each card dealt twice.
class LegacyEventsConverter : public Component {
 private:
  void Created() override;
  Task<> ConvertAsync(const Json& result);

  Injected<net::EventHandleMethodMap> _events;
  Injected<net::EventQueueRunner> _runner;

  BOOST_DESCRIBE_CLASS(LegacyEventsConverter, (Component), (), (), (_events, _runner))
};

}  // namespace tidewheel::table
