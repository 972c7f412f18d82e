/*
 * Ties together the player's money, in Balance, and his items, in Inventory, for what he buys and
 * gains. A payment takes the price from both before the server is asked, and gives it back if
 * nothing was sold. A lost server call makes AskAsync fetch the items anew, and the refund of a
 * sale that was lost waits for that to end.
 */
#include "account/current_user.h"

#include "engine/task/guard.h"
#include "engine/task/waits.h"
#include "net/calls/server_calls.h"

namespace tidewheel::account {

namespace {

BalanceData MoneyIn(const Assets& assets) {
  BalanceData money;
  money.Add(assets);
  return money;
}

}  // namespace

CurrentUser::CurrentUser(CurrentUserInfo& info, CurrentUserBalance& balance, CurrentUserLevelExp& levelExp,
                         CurrentUserVip& vip, InventoryDataSource& inventory, ICurrentUserListener& listener,
                         net::EventHandleMethodMap& events, net::EventQueueHttpClient& httpClient)
    : Info(info),
      Balance(balance),
      LevelExp(levelExp),
      Vip(vip),
      Inventory(inventory),
      _listener(listener),
      _httpClient(httpClient) {
  events.Register("change_assets", {*this, [this](const ChangeAssetsData& data) {
                                      return GainAsync(data.assets, ReceiveAsync(data));
                                    }});
  // While a round of asking runs, setting the flag is enough: AskAsync looks at it again after
  // each sync.
  auto onLost = [this] {
    _hasLost = true;
    if (!_asking.IsRunning()) _asking = AskAsync();
  };
  httpClient.Lost().Subscribe(*this, onLost).EndWith(*this);
}

// Once more, if another is lost meanwhile.
Task<> CurrentUser::AskAsync() {
  while (std::exchange(_hasLost, false)) co_await Inventory.SyncItems();
  // Reached once a sync has ended without another loss meanwhile.
  _httpClient.ForgetLost();
}

// Takes the data by value, as it has to outlast the event while the listener shows it. A failure
// ends in the log, so GainAsync, which is given this task, doesn't see it fail.
Task<> CurrentUser::ReceiveAsync(ChangeAssetsData data) {
  try {
    if (!data.display.empty()) co_await _listener.ReceiveAssets(data);
  } catch (...) {
    LogFailure(*this, "receive error");
  }
}

Task<bool> CurrentUser::PayAsync(Assets price, net::RunFromServerRequest request,
                                 net::RunFromServerCallbacks callbacks) {
  request.isSentOnce = true;
  return PayForAsync(std::move(price),
                     [=, this] { return net::RunFromServer(_httpClient, request, callbacks).played; });
}

Task<bool> CurrentUser::PayForAsync(Assets price, std::function<Task<bool>()> ask,
                                    std::optional<net::Booking> later) {
  // Checks the whole price before taking anything, so a lack of the second asset leaves the first
  // untouched.
  for (const auto& [name, amount] : price) {
    if (!ValidateEnough(amount, name)) co_return false;
  }
  const net::Booking sale;
  const Purse::Entry money = Balance.Spend(MoneyIn(price), sale);
  // With 100 coins and a price of 60 and 60, each passes the check above, but not the 120
  // together. No items have been taken yet.
  if (!money) co_return false;  // one of them is named twice
  const Purse::Entry items = Inventory.Take(price, sale);
  if (later) items->by = money->by = *later;
  const Task<bool> answer = sale.Do(Handler<bool()>(std::move(ask)));
  sale.Send();
  co_await answer.WhenEnded();
  sale.End();
  // A failed answer counts as not sold. Its status is looked at first, since it has no value.
  const bool isSold = answer.Status() == TaskStatus::Done && answer.Value();
  // Nobody waits for the refund, so the caller learns at once that nothing was sold, even while
  // the asking goes on.
  if (!isSold) RefundAsync(items, money, sale.IsLost() ? _asking : Task<>()).Forget();
  co_return isSold;
}

// Where nobody knows whether the server has sold, it comes back only when the server has told what he has.
Task<> CurrentUser::RefundAsync(Purse::Entry items, Purse::Entry money, Task<> asking) {
  co_await asking.WhenEnded();
  Inventory.Refund(items);
  Balance.Refund(money);
}

Task<> CurrentUser::GainAsync(Assets gain, Task<> show, net::Booking booking) {
  // Inventory gets copies first, because the next line moves the show and booking away. The task
  // returned is that of the money alone.
  Inventory.GainAsync(gain, show, booking).Forget();
  return Balance.GainAsync(MoneyIn(gain), std::move(show), std::move(booking));
}

bool CurrentUser::ValidateEnough(int64_t amount, const std::string& assetName) {
  if (auto currency = CurrencyOf(assetName)) return Balance.ValidateEnough(amount, *currency);
  return Inventory.ValidateEnough(amount, assetName);
}

}  // namespace tidewheel::account
