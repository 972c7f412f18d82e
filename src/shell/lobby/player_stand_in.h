/*
 * Serves two interfaces, the lobby's view of the player and the user's balance, from the same
 * three properties, so that both agree.
 */
#pragma once

#include "engine/stream/property.h"
#include "net/current_user_balance.h"
#include "net/event_handle_method_map.h"
#include "net/user_api.h"
#include "shell/dialog_window.h"
#include "shell/lobby/player.h"

namespace tidewheel::shell {

// The player as the server told of him when he signed in: until accounts know more.
class PlayerStandIn : public IPlayer, public net::ICurrentUserBalance, public Scoped {
 public:
  PlayerStandIn(net::EventHandleMethodMap& events, DialogWindow::Factory& dialogs);

  // Public so that views can follow them, as the player bar does.
  Property<net::UserInfo> Info;
  Property<int> PlayerLevel;
  Property<net::BalanceData> Balance;

  int64_t UserId() const override { return Info.Current().id; }
  std::string UuId() const override { return Info.Current().uuid; }
  int Level() const override { return PlayerLevel.Current(); }
  Stream<bool> HasVipLevel(int level) const override;
  bool ValidateEnough(int64_t amount, CurrencyType currency) override;
  // Test the result before calling it: it is empty when he can't pay, and an empty std::function
  // throws.
  std::function<void()> SpendGem(int64_t amount) override;
  void RequireVipLevel(int level) override;
  Task<> ChangeBalanceAsync(net::BalanceData change) override;

 private:
  // Only referred to, so the factory has to outlive this object.
  DialogWindow::Factory& _dialogs;
};

}  // namespace tidewheel::shell
