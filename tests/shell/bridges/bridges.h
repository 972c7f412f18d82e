/*
 * Gives the bridge tests a lobby on a simulated phone and a player whose balance is a plain
 * number. The installer passed to DialogsTest sets up the phone, the player and the bridges; tests
 * then steer the phone with SetPhone and put parts of the screen in the lobby with Show.
 */
#pragma once

#include "net/current_user.h"
#include "net/current_user_balance.h"
#include "shell/bridges/install_bridges.h"
#include "shell/bridges/simulated/simulated_phone.h"
#include "tests/shell/dialogs.h"

namespace tidewheel::shell {

struct TestPlayer : net::ICurrentUser, net::ICurrentUserBalance, Scoped {
  int64_t UserId() const override { return 42; }
  std::string UuId() const override { return "a1"; }
  Task<> GainAsync(net::BalanceData gain, Task<> show, net::Booking) override {
    // The coins wait for the show, so a test can see the old balance while it runs.
    co_await show.WhenEnded();
    coins += gain.coin;
  }
  int64_t coins = 0;
};

// The game in its lobby, on a simulated phone.
class BridgesTest : public DialogsTest {
 protected:
  BridgesTest()
      : DialogsTest([this](Container& game) {
          InstallSimulatedPhone(platform, folder.Within("pictures"));
          game.Bind<TestPlayer>().As<net::ICurrentUser, net::ICurrentUserBalance>();
          InstallBridges(game);
        }) {}

  void SetPhone(const char* thing, const char* to) { PhoneSettings(platform).at(thing)(Json::Parse(to)); }
  // A part of a screen, in the lobby.
  Object& Show(const char* key) { return *Await(catalog->InstantiateAsync(key, world.FindByName("Lobby"))); }
};

}  // namespace tidewheel::shell
