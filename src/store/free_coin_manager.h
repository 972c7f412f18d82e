#pragma once

#include "account/money/current_user_balance.h"
#include "net/calls/event_queue_http_client.h"
#include "net/events/newest.h"

namespace tidewheel::store {

// The gift of coins that the player can collect every so often. Until the server has told, it counts as
// ready.
class FreeCoinManager : public Scoped {
 public:
  FreeCoinManager(net::EventQueueHttpClient& httpClient, net::EventHandleMethodMap& events,
                  account::CurrentUserBalance& balance);

  // Each sends at once, then when it changes; the seconds only while there are any.
  Stream<bool> IsFreeCoinAvailable() const;
  Stream<int64_t> FreeCoinTimeLeft() const;
  Stream<int64_t> AmountObservable() const { return _amount.Values(); }

  // `receive` shows the gain. The player has it after that, also when that fails, or its view goes.
  using Effect = Handler<void(net::BalanceData)>;
  void Collect(Effect receive = {});

 private:
  Stream<int64_t> ObserveLeft() const;

  net::EventQueueHttpClient& _httpClient;
  account::CurrentUserBalance& _balance;
  net::Newest _told;
  Property<int64_t> _nextTime, _amount;
  Task<bool> _collecting;
};

}  // namespace tidewheel::store
