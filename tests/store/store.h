#pragma once

#include <fmt/core.h>

#include "account/current_user.h"
#include "account/store_windows.h"
#include "core/text/localize_manager.h"
#include "core/time/server_time.h"
#include "core/utils.h"
#include "server/server.h"
#include "shell/bridges/simulated/simulated_purchase_service.h"
#include "tests/whole_game.h"

namespace tidewheel::store {

using account::StoreProductType;
using core::Localized;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::SizeIs;

class StoreTest : public WholeGameTest {
 protected:
  static constexpr const char *receipts = "iap_purchases/process_iap", *ok = "DialogWindow/Panel/Buttons/Ok";
  static constexpr int64_t startCoins = 1'000'000;

  void Open(StoreProductType tab = StoreProductType::Coin) {
    Get<account::IStoreWindows>().OpenStore(tab);
    ASSERT_TRUE(Comes("Panel/Tabs/Tab"));
    Pass(0.5);
  }
  // The game doubts a message that comes right behind an answer.
  void SignIn() {
    WholeGameTest::SignIn();
    Pass(2);
  }
  // In place of all packs of coins: one of 1,000, with these members besides.
  void SellOnePack(const std::string& members = R"("times":0)") {
    Await(Play(R"({"type":"update_purchase_data","promotions":{},"coins":[{"sku":"coins_1","price":"1 euro",
                   "pack":"small","amount":"1,000","amount_before":"1,000",)" +
               members + "}]}"));
  }
  void TellPhone(const std::string& manner) { Do(R"({"do":"phone","set":"store","to":)" + manner + "}"); }
  void TellServer(const std::string& script) { Server().Script(Json::Parse(script)); }

  const auto& Charges() { return Get<shell::SimulatedPurchaseService>().Charges(); }

  void ExpectWhatTheServerHas() {
    ExpectTheServersBalance();
    auto& user = Get<account::CurrentUser>();
    const Json kept = ServerKeeps();
    EXPECT_EQ(user.Inventory.GetAmount("ticket#0"), kept["items"][0]["amount"].Integer());
    EXPECT_EQ(user.Vip.Vp(), kept["vip"]["vp"].Integer());
  }
};

}  // namespace tidewheel::store
