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
  httpClient.Lost().Subscribe(*this, [this] { Ask(); }).EndWith(*this);
  for (const char* telling : {"sync_balance", "sync_balance_values", "sync_inventory_data"}) {
    events.AddOnStart(telling, {*this, [this] {
                                  if (!net::Booking::Present().IsClear()) Ask();
                                }});
  }
}

void CurrentUser::Ask() {
  _isUnclear = true;
  if (!_asking.IsRunning()) _asking = AskAsync();
}

Task<> CurrentUser::AskAsync() {
  while (_isUnclear) {
    co_await Until([] { return net::Booking::IsQuiet(); });
    _isUnclear = false;
    co_await Inventory.SyncItems();
  }
  _httpClient.ForgetLost();
}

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
  return PayForAsync(std::move(price), [=, this]() mutable {
    request.booking = net::Booking::Present();
    return net::RunFromServer(_httpClient, request, callbacks).played;
  });
}

Task<bool> CurrentUser::PayForAsync(Assets price, std::function<Task<bool>()> ask,
                                    std::optional<net::Booking> later) {
  for (const auto& [name, amount] : price) {
    if (!ValidateEnough(amount, name)) co_return false;
  }
  const net::Booking sale, paid = later.value_or(sale);
  const Purse::Entry items = Inventory.Take(price, paid), money = Balance.Spend(MoneyIn(price), paid);
  const Task<bool> answer = [&] {
    const net::Booking::Enter paying(sale);
    return Handler<bool()>(std::move(ask))();
  }();
  co_await answer.WhenEnded();
  const bool isSold = answer.Status() == TaskStatus::Done && answer.Value();
  if (isSold) sale.Settle();
  if (!isSold) RefundAsync(items, money, sale.IsLost() ? _asking : Task<>()).Forget();
  co_return isSold;
}

// Unless a telling has come meanwhile.
Task<> CurrentUser::RefundAsync(Purse::Entry items, Purse::Entry money, Task<> asking) {
  co_await asking.WhenEnded();
  Inventory.Refund(items);
  Balance.Refund(money);
}

Task<> CurrentUser::GainAsync(Assets gain, Task<> show, net::Booking booking) {
  Inventory.GainAsync(gain, show, booking).Forget();
  return Balance.GainAsync(MoneyIn(gain), std::move(show), std::move(booking));
}

bool CurrentUser::ValidateEnough(int64_t amount, const std::string& assetName) {
  if (auto currency = CurrencyOf(assetName)) return Balance.ValidateEnough(amount, *currency);
  return Inventory.ValidateEnough(amount, assetName);
}

}  // namespace tidewheel::account
