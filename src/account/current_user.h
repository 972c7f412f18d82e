#pragma once

#include "account/current_user_info.h"
#include "account/items/inventory_data_source.h"
#include "account/levels/current_user_level_exp.h"
#include "account/levels/current_user_vip.h"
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
              net::EventHandleMethodMap& events, net::EventQueueHttpClient& httpClient);

  CurrentUserInfo& Info;
  CurrentUserBalance& Balance;
  CurrentUserLevelExp& LevelExp;
  CurrentUserVip& Vip;
  InventoryDataSource& Inventory;

  // Takes the price at once and sends the request, once. Unless the server does what was asked, the price
  // comes back, also when the caller is gone by then. Ends when the answer's events have run; true when the
  // server has done it. If he lacks something he is told, and nothing is sent.
  //
  //   user.PayAsync({{"gem", 20}}, {.api = "gifts", .httpMethod = "POST", .isBusy = true}).Forget();
  Task<bool> PayAsync(Assets price, net::RunFromServerRequest request,
                      net::RunFromServerCallbacks callbacks = {});
  // The same for a call of another shape. `ask` runs at once or never, and gives a task of a service, not of
  // a window.
  Task<bool> PayForAsync(Assets price, std::function<Task<bool>()> ask,
                         std::optional<net::Booking> later = {}) override;

  // Gives him what the server has booked, once `show` has ended: see net::ICurrentUserBalance.
  Task<> GainAsync(Assets gain, Task<> show = {}, net::Booking booking = net::Booking::Present());

  // By the name of a currency or an item.
  bool ValidateEnough(int64_t amount, const std::string& assetName);

  int64_t UserId() const override { return Info.Id(); }
  std::string UuId() const override { return Info.UuId(); }
  int Level() const override { return LevelExp.Level(); }
  Stream<int> LevelObservable() const override { return LevelExp.LevelObservable(); }
  Stream<bool> HasVipLevel(int level) const override { return Vip.IsReachVipObservable(level); }
  bool ValidateEnough(int64_t amount, CurrencyType currency) override {
    return Balance.ValidateEnough(amount, currency);
  }
  void RequireVipLevel(int level) override { Vip.OnNotReachVip(level); }

 private:
  Task<> ReceiveAsync(ChangeAssetsData data);
  // Asks the server what he has, since a call has got no answer.
  Task<> AskAsync();
  Task<> RefundAsync(Purse::Entry items, Purse::Entry money, Task<> asking);

  ICurrentUserListener& _listener;
  net::EventQueueHttpClient& _httpClient;
  bool _hasLost = false;
  Task<> _asking;
};

}  // namespace tidewheel::account
