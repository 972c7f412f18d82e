#include "store/free_coin_manager.h"

#include "core/data/amounts.h"
#include "core/time/server_time.h"
#include "core/utils.h"
#include "engine/base/log.h"
#include "net/calls/server_calls.h"

namespace tidewheel::store {
namespace {

struct SetFreeBonusData {
  int64_t zuv_at = 0;  // when he has last collected
  int64_t interval = 0, amount = 0;
};
BOOST_DESCRIBE_STRUCT(SetFreeBonusData, (), (zuv_at, interval, amount))

}  // namespace

FreeCoinManager::FreeCoinManager(net::EventQueueHttpClient& httpClient, net::EventHandleMethodMap& events,
                                 account::CurrentUserBalance& balance)
    : _httpClient(httpClient), _balance(balance) {
  // Both only grow, so where two events may be the newer, the larger of each counts.
  events.Register("set_free_bonus", {*this, [this](const SetFreeBonusData& data) {
                                       const bool isNewest = _told.Take();
                                       auto take = [&](Property<int64_t>& value, int64_t told) {
                                         if (_told.IsUnclear() ? told > value.Current() : isNewest)
                                           value.Set(told);
                                       };
                                       take(_nextTime, core::Sum(data.zuv_at, data.interval));
                                       take(_amount, data.amount);
                                     }});
}

Stream<int64_t> FreeCoinManager::ObserveLeft() const {
  return _nextTime.Values()
      .Map([](int64_t next) { return core::Utils::ServerTime().ObserveLeft(next); })
      .Switch();
}

Stream<bool> FreeCoinManager::IsFreeCoinAvailable() const {
  return ObserveLeft().Map([](int64_t left) { return left < 1; }).Distinct();
}

Stream<int64_t> FreeCoinManager::FreeCoinTimeLeft() const {
  return ObserveLeft().Filter([](int64_t left) { return left > 0; });
}

void FreeCoinManager::Collect(Effect receive) {
  if (_collecting.IsRunning()) return;  // the next time may be told only after the effect
  if (core::Utils::ServerTime().Left(_nextTime.Current()) > 0)
    return LogError(LogName(), "free coin not available");

  auto change = [this, receive](const net::BalanceData& gain) {
    return _balance.GainAsync(gain, receive(gain));
  };
  _collecting =
      net::RunFromServer(
          _httpClient,
          {.api = "/free_bonus/get_free_coins", .httpMethod = "PUT", .isBusy = true, .isSentOnce = true},
          net::RunFromServerCallbacks().On("change_balance", {*this, change}))
          .played;
}

}  // namespace tidewheel::store
