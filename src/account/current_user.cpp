#include "account/current_user.h"

#include <optional>

#include "engine/task/guard.h"

namespace tidewheel::account {

std::optional<CurrencyType> CurrencyOf(std::string_view assetName) {
  if (assetName == "coin") return CurrencyType::Coin;
  if (assetName == "gem") return CurrencyType::Gem;
  if (assetName == "box") return CurrencyType::Box;
  if (assetName == "chip") return CurrencyType::Chip;
  return std::nullopt;
}

CurrentUser::CurrentUser(CurrentUserInfo& info, CurrentUserBalance& balance, CurrentUserLevelExp& levelExp,
                         CurrentUserVip& vip, InventoryDataSource& inventory, ICurrentUserListener& listener,
                         net::EventHandleMethodMap& events, net::IEventQueueHttpClient& httpClient)
    : Info(info),
      Balance(balance),
      LevelExp(levelExp),
      Vip(vip),
      Inventory(inventory),
      _listener(listener),
      _httpClient(httpClient) {
  events.Register("change_assets", {*this, [this](const ChangeAssetsData& data) {
                                      ReceiveDisplay show;
                                      if (!data.display.empty()) {
                                        show = [this](ChangeAssetsData received) {
                                          return _listener.ReceiveAssets(std::move(received));
                                        };
                                      }
                                      return ChangeAsync(data, std::move(show));
                                    }});
}

Task<bool> CurrentUser::PayAsync(Assets price, net::RunFromServerRequest request,
                                 net::RunFromServerCallbacks callbacks) {
  request.isSentOnce = true;
  // What the server has done counts, whatever becomes of its events.
  auto isDone = std::make_shared<bool>(false);
  callbacks.OnSucceeded([isDone] { *isDone = true; });
  co_return co_await PayForAsync(std::move(price), [=, this]() -> Task<bool> {
    co_await _httpClient.RunFromServerAsync(request, callbacks).WhenEnded();
    co_return *isDone;
  });
}

Task<bool> CurrentUser::PayForAsync(Assets price, std::function<Task<bool>()> ask) {
  Restore restore = Spend(price);
  if (!restore) co_return false;
  Task<bool> answer = Handler<bool()>(std::move(ask))();
  co_await answer.WhenEnded();
  if (answer.Status() == TaskStatus::Done && answer.Value()) co_return true;
  restore();
  co_return false;
}

Task<> CurrentUser::GainAsync(Assets gain, Task<> show) {
  for (const auto& [name, amount] : gain) {
    if (!CurrencyOf(name)) Inventory.GainAsync(amount, name, show).Forget();
  }
  BalanceData change;
  change.Add(gain);
  return Balance.GainAsync(change, std::move(show));
}

bool CurrentUser::ValidateEnough(int64_t amount, const std::string& assetName) {
  if (auto currency = CurrencyOf(assetName)) return Balance.ValidateEnough(amount, *currency);
  return Inventory.ValidateEnough(amount, assetName);
}

Restore CurrentUser::Spend(int64_t amount, const std::string& assetName) {
  if (auto currency = CurrencyOf(assetName)) return Balance.Spend(amount, *currency);
  return Inventory.Spend(amount, assetName);
}

Restore CurrentUser::Spend(const Assets& assets) {
  for (const auto& [name, amount] : assets) {
    if (!ValidateEnough(amount, name)) return {};
  }
  std::vector<Restore> spent;
  for (const auto& [name, amount] : assets) spent.push_back(Spend(amount, name));
  return [spent = std::move(spent)] {
    for (const Restore& each : spent) each();
  };
}

void CurrentUser::ChangeAssetExceptBalance(int64_t amount, const std::string& assetName) {
  if (!CurrencyOf(assetName)) Inventory.Change(amount, assetName);
}

void CurrentUser::ChangeAssetsExceptBalance(const Assets& assets) {
  for (const auto& [name, amount] : assets) ChangeAssetExceptBalance(amount, name);
}

Task<> CurrentUser::ChangeAsync(ChangeAssetsData data, ReceiveDisplay receiveDisplay) {
  auto show = [&]() -> Task<> {
    try {
      if (receiveDisplay) co_await receiveDisplay(data);
    } catch (...) {
      LogFailure(*this, "receive error");
    }
  };
  co_await GainAsync(data.assets, show());
}

}  // namespace tidewheel::account
