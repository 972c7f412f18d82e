#pragma once

#include <fmt/core.h>

#include "account/money/current_user_balance.h"
#include "engine/platform/folder.h"
#include "server/server.h"
#include "tests/whole_game.h"

namespace tidewheel::store {

// The lobby, with a player who has what the test says.
class WithMoneyTest : public WholeGameTest {
 protected:
  void Begin(const net::BalanceData& balance) {
    const Json player = Json::Parse(*Folder("content").Read("server/player.json"));
    player.Set("balance", ToJson(balance));
    WriteContent("server/player.json", player.Write());
    SignIn();
  }

  // Coins, gems, boxes and chips: "1000 0 3 0".
  std::string Money() {
    auto& has = Get<account::CurrentUserBalance>();
    return Written({has.Coin().Current(), has.Gem().Current(), has.Box().Current(), has.Chip().Current()});
  }
  std::string ServersMoney() { return Written(FromJson<net::BalanceData>(ServerKeeps()["balance"])); }

 private:
  static std::string Written(const net::BalanceData& has) {
    return fmt::format("{} {} {} {}", has.coin, has.gem, has.box, has.chip);
  }
};

}  // namespace tidewheel::store
