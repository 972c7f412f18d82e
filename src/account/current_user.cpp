#include "account/current_user.h"

#include <optional>

#include "engine/task/guard.h"

namespace tidewheel::account {
namespace {

std::optional<CurrencyType> CurrencyOf(std::string_view assetName) {
  if (assetName == "coin") return CurrencyType::Coin;
  if (assetName == "gem") return CurrencyType::Gem;
  if (assetName == "box") return CurrencyType::Box;
  if (assetName == "chip") return CurrencyType::Chip;
  return std::nullopt;
}

}  // namespace

CurrentUser::CurrentUser(CurrentUserInfo& info, CurrentUserBalance& balance, CurrentUserLevelExp& levelExp,
                         CurrentUserVip& vip, InventoryDataSource& inventory, ICurrentUserListener& listener,
                         net::EventHandleMethodMap& events)
    : Info(info), Balance(balance), LevelExp(levelExp), Vip(vip), Inventory(inventory), _listener(listener) {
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
  if (receiveDisplay) {
    try {
      co_await receiveDisplay(data);
    } catch (...) {
      LogFailure(*this, "receive error");
    }
  }
  ChangeAssetsExceptBalance(data.assets);
  BalanceData change;
  change.Add(data.assets);
  co_await Balance.ChangeBalanceAsync(change);
}

}  // namespace tidewheel::account
