#include "account/settings/broadcast_settings.h"
#include "account/settings/user_migration_manager.h"
#include "account/sign_in/account_data_source.h"
#include "club/membership/join_managers.h"
#include "engine/platform/kept_json.h"
#include "engine/platform/own_key.h"
#include "fishing/menus/player_records.h"
#include "net/server_settings.h"
#include "shell/scenes/scene_loader.h"
#include "slots/titles/common/room/collected_item_list.h"
#include "store/purchase_manager.h"
#include "tests/store/store.h"
#include "video/recording/video_local_manager.h"

namespace tidewheel {
namespace {

// Two people with one device: its own account, and somebody who signs in by his address.
class PlayersTest : public store::StoreTest {
 protected:
  void Begin() {
    SignIn();
    Server().Ask(server::nobody, "POST session",
                 Json::Parse(R"({"device_id":"b","type":"email","email":"m@b.c","password":"secret1"})"));
  }
  // Within the same run of the program.
  void ComesIn(bool isGuest) {
    auto& accounts = Get<account::AccountDataSource>();
    isGuest ? accounts.SetLastUserTypeEmail("m@b.c", "secret1") : accounts.SetLastUserTypeDevice();
    Get<shell::ISceneLoader>().Reboot();
    Pass(1);
    ASSERT_TRUE(Comes("TopBar"));
    Pass(3);
  }
};

TEST_F(PlayersTest, WhatOneHasChosenIsNotTheNextOnes) {
  auto broadcasts = [this]() -> auto& { return Get<account::BroadcastSettings>(); };
  auto invitations = [this]() -> auto& {
    Await(Play(R"({"type":"sync_club_invitations","club_invitations":[{"id":5}]})"));
    return Get<club::ClubInvitationManager>();
  };
  auto vote = [this]() -> auto& {
    return Get<shell::GameObjectFactory>().Create<slots::CollectedItemView>(
        *Get<Catalog>().GetTemplate("games/bunting_square/vote"), Find("TopBar"));
  };
  auto films = [this]() -> auto& { return Get<video::VideoLocalManager>(); };
  auto cup = [] { return fishing::PlayerRecords::Earned(fishing::Achieve::Gold1000000); };
  fishing::PlayersData<int64_t> price("Dat_ShotPrice");
  const auto film = std::make_shared<video::LocalVideoReplay>();
  film->VideoPath = film->ThumbnailPath = "/dev/null";
  struct {
    const char* name;
    std::function<void()> choose;
    std::function<bool()> isChosen;
  } cases[] = {
      {"to pay unasked", [&] { broadcasts().SetNotifyGemCost(false); },
       [&] { return !broadcasts().NotifyGemCost(); }},
      {"invitations seen", [&] { invitations().MarkSeen(); },
       [&] { return invitations().TotalUnreadCount().Current() == 0; }},
      {"a room's hint", [&] { vote().SetKnown(); }, [&] { return vote().IsKnown(); }},
      {"a film", [&] { films().SaveLocalVideoReplay(film); },
       [&] { return !films().Replays().Current().empty(); }},
      {"a cup", [&] { cup().SetVal(true); }, [&] { return cup().Val(); }},
      {"the price of a shot", [&] { price.SetVal(1000); }, [&] { return price.Val() != 0; }},
  };
  Begin();
  for (auto& each : cases) {
    EXPECT_FALSE(each.isChosen()) << each.name;
    each.choose();
  }
  for (const bool isGuest : {true, false}) {
    ComesIn(isGuest);
    for (auto& each : cases) EXPECT_EQ(each.isChosen(), !isGuest) << each.name;
  }
}

// Who has paid gets it when he is back, and the other can buy the same meanwhile.
TEST_F(PlayersTest, WhatOneHasPaidForIsNotTheNextOnes) {
  for (const bool isPass : {true, false}) {
    SCOPED_TRACE(isPass);
    ForgetAll();
    Begin();
    const std::string sku = isPass ? "captain_week" : "coins_1";
    auto buy = [&] {
      auto& purchases = Get<store::PurchaseManager>();
      const Task<bool> purchase =
          isPass ? purchases.SubscriptionAsync({.sku = sku}, {}) : purchases.PurchaseAsync({.sku = sku});
      if (!isPass && Comes(ok, 1)) Press(ok);
      return purchase;
    };
    auto collect = [this] {
      ASSERT_TRUE(Comes("PurchaseResultWindow"));
      Press("PurchaseResultWindow/Collect");
      Pass(1);
    };
    const int64_t payer = Me();
    TellServer(R"({"on":"process_iap","cut":"before","times":6})");
    buy().Forget();
    ASSERT_TRUE(Until([&] { return Shows(core::Localized("network_error_title")); }));

    for (const bool isGuest : {true, false}) {
      ComesIn(isGuest);
      const int64_t before = Coins() + Gems();
      if (isGuest) {
        EXPECT_FALSE(Find("PurchaseResultWindow") || Find("DialogWindow"));
        buy().Forget();
      }
      collect();
      EXPECT_GT(Coins() + Gems(), before);
      EXPECT_EQ(Me() == payer, !isGuest);
      ExpectWhatTheServerHas();
      EXPECT_EQ(Charges().size(), 2);
    }
  }
}

// The phone's store may not have heard that a charge is done with.
TEST_F(PlayersTest, AChargeThatThePhoneTellsOfAgainIsHisWhoHasPaid) {
  Begin();
  auto buy = [this] {
    Get<store::PurchaseManager>().PurchaseAsync({.sku = "coins_1"}).Forget();
    if (Comes(ok, 1)) Press(ok);
  };
  TellServer(R"({"on":"process_iap","cut":"before","times":6})");
  buy();
  ASSERT_TRUE(Until([&] { return Shows(core::Localized("network_error_title")); }));
  ComesIn(true);
  TellPhone(R"({"failure":"UserCancelled"})");
  buy();
  ASSERT_TRUE(Until([&] { return !Charges().at(0).isPending; }));
  const Folder data = Get<AppFolders>().data;
  const Json kept = ReadKeptJson(data, shell::SimulatedPurchaseService::chargesFile);
  kept["charges"][size_t{0}].Set("isPending", true);
  data.Write(shell::SimulatedPurchaseService::chargesFile, kept.Write());

  SignIn();
  EXPECT_FALSE(Comes("PurchaseResultWindow", 3));
  ComesIn(false);
  Press("PurchaseResultWindow/Collect");
  EXPECT_FALSE(Comes("PurchaseResultWindow", 3));
  EXPECT_EQ(Coins(), startCoins + 750'000);
  ExpectWhatTheServerHas();
}

// For whom a bad line looks like another region, the same house has another address.
TEST_F(PlayersTest, WhatHeHasPaidForIsHisFromEachRegion) {
  SignIn();
  const std::string port = Server().Url().substr(Server().Url().rfind(':'));
  WriteContent("server/servers.json",
               R"([{"name":"Sample","recommended":true,"cn_url":"http://localhost)" + port + "\"}]");
  installMore = [](Container& game) {
    auto server = game.Get<net::ServerSettings::Values>();
    server.probeUrl = "http://127.0.0.1:1";
    game.BindValue(server);
  };
  SignIn();
  TellServer(R"({"on":"process_iap","cut":"before","times":6})");
  Get<store::PurchaseManager>().SubscriptionAsync({.sku = "captain_week"}, {}).Forget();
  ASSERT_TRUE(Until([&] { return Shows(core::Localized("network_error_title")); }));
  installMore = {};
  SignIn();
  EXPECT_TRUE(Comes("PurchaseResultWindow"));
}

// He may have played there before. The first player of each house has the same number.
TEST_F(PlayersTest, WhatHeHasPaidForIsHisWhereverTheHouseSendsHim) {
  SignIn();
  const std::string there = "http://localhost" + Server().Url().substr(Server().Url().rfind(':')),
                    number = "/" + std::to_string(Me());
  auto pay = [this](const char* sku) {
    TellServer(R"({"on":"process_iap","cut":"before","times":20})");
    Get<store::PurchaseManager>().SubscriptionAsync({.sku = sku}, {}).Forget();
    Pass(1);
  };
  auto waiting = [this] {
    std::string products;
    for (const auto& charge : Charges()) products += charge.isPending ? charge.product + " " : "";
    return products;
  };
  for (auto [house, sku] : {std::pair(there, "coins_1"), {there, "coins_2"}, {"http://friend", "coins_3"}}) {
    SetPlayer(Get<Preferences>(), house + number);
    pay(sku);
  }
  SignIn();
  pay("coins_2");  // the receipt of the first is set aside
  ASSERT_EQ(waiting(), "coins_1 coins_3 coins_2 ");

  Start();
  TellServer(R"({"on":"session","delay":0})");  // the list of servers
  Answer("session", R"({"type":"render_force_redirect","http":")" + there + "\"}");
  for (int times = 0; times < 3; ++times) Press("PurchaseResultWindow/Collect");
  EXPECT_FALSE(Comes("PurchaseResultWindow", 3));
  EXPECT_EQ(waiting(), "coins_3 ");
}

// The account that he had on this device can't be opened any more.
TEST_F(PlayersTest, WhoTakesAnotherAccountOverTakesAlongWhatHeHasPaidFor) {
  Begin();
  const int64_t other = Server().Admit("old phone");
  TellServer(R"({"on":"process_iap","cut":"before","times":6})");
  Get<store::PurchaseManager>().SubscriptionAsync({.sku = "captain_week"}, {}).Forget();
  ASSERT_TRUE(Until([&] { return Shows(core::Localized("network_error_title")); }));
  Get<account::UserMigrationManager>().SubmitMigration(
      As(other, "PUT migration_codes/unlock")[0]["code"].Text());
  Pass(1);
  ComesIn(false);
  EXPECT_EQ(Me(), other);
  EXPECT_TRUE(Comes("PurchaseResultWindow"));
}

}  // namespace
}  // namespace tidewheel
