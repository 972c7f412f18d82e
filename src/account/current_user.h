#pragma once

#include "account/current_user_info.h"
#include "account/current_user_level_exp.h"
#include "account/current_user_vip.h"
#include "account/inventory_data_source.h"
#include "shell/lobby/player.h"

namespace tidewheel::account {

using net::Assets;

struct ChangeAssetsData {
  std::string display;  // the window that shows them first, if any
  Assets assets;        // what is added to each
};
BOOST_DESCRIBE_STRUCT(ChangeAssetsData, (), (display, assets))

class ICurrentUserListener {
 public:
  virtual ~ICurrentUserListener() = default;
  // Ends when the player has closed it.
  virtual Task<> ReceiveAssets(ChangeAssetsData data) = 0;
};

// The player who is signed in, and all that is his.
class CurrentUser : public shell::IPlayer, public Scoped {
 public:
  CurrentUser(CurrentUserInfo& info, CurrentUserBalance& balance, CurrentUserLevelExp& levelExp,
              CurrentUserVip& vip, InventoryDataSource& inventory, ICurrentUserListener& listener,
              net::EventHandleMethodMap& events);

  CurrentUserInfo& Info;
  CurrentUserBalance& Balance;
  CurrentUserLevelExp& LevelExp;
  CurrentUserVip& Vip;
  InventoryDataSource& Inventory;

  // By the name of a currency or an item.
  bool ValidateEnough(int64_t amount, const std::string& assetName);
  Restore Spend(int64_t amount, const std::string& assetName);
  // All or nothing: he is told of the first that he lacks.
  Restore Spend(const Assets& assets);

  // Items only: the server tells of currencies by themselves.
  void ChangeAssetExceptBalance(int64_t amount, const std::string& assetName);
  void ChangeAssetsExceptBalance(const Assets& assets);
  // Items and currencies, after `receiveDisplay` has ended, if there is one.
  using ReceiveDisplay = std::function<Task<>(ChangeAssetsData data)>;
  Task<> ChangeAsync(ChangeAssetsData data, ReceiveDisplay receiveDisplay = {});

  int64_t UserId() const override { return Info.Id(); }
  std::string UuId() const override { return Info.UuId(); }
  int Level() const override { return LevelExp.Level(); }
  Stream<bool> HasVipLevel(int level) const override { return Vip.IsReachVipObservable(level); }
  bool ValidateEnough(int64_t amount, CurrencyType currency) override {
    return Balance.ValidateEnough(amount, currency);
  }
  Restore SpendGem(int64_t amount) override { return Balance.Spend(amount, CurrencyType::Gem); }
  void RequireVipLevel(int level) override { Vip.OnNotReachVip(level); }

 private:
  ICurrentUserListener& _listener;
};

}  // namespace tidewheel::account
