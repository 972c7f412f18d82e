#include <fmt/core.h>

#include "account/people/current_user_redeem_code_info.h"
#include "account/people/user_data_source.h"
#include "club/bank/club_bank_manager.h"
#include "club/club_manager.h"
#include "club/club_service.h"
#include "club/my_club_manager.h"
#include "club/rewards/club_rewards.h"
#include "core/text/localize_manager.h"
#include "engine/platform/folder.h"
#include "net/session/game_sync_service.h"
#include "server/account/player.h"
#include "server/base/features.h"
#include "server/server.h"
#include "slots/framework/game_manager.h"
#include "store/bank/bank_service.h"
#include "store/bank/box_chip.h"
#include "store/purchase_manager.h"
#include "tasks/personal_daily_task_manager.h"
#include "tests/whole_game.h"

namespace tidewheel {
namespace {

constexpr const char* ok = "DialogWindow/Panel/Buttons/Ok";

// What the player sees is what the server has: whatever gets lost, comes twice, or is told in between.
class MoneyTest : public WholeGameTest {
 protected:
  // A rich player, and a machine on which he always wins, as in its draws.
  void Begin() {
    ForgetAll();
    LetThemGiveAll();
    Change("player.json", [](const Json& player) {
      player.Set("balance", Json::Parse(R"({"coin": 2000000000, "gem": 10000, "box": 50, "chip": 5000})"));
      player["vip"].Set("vip_level", 5);
      player["level"].Set("exp", 99'000);
    });
    Change("games/lucky_harbor.json", [](const Json& game) {
      const Json strips = Json::Array();
      for (int reel = 0; reel < 5; ++reel) strips.Append("shell shell shell");
      game["machine"].Set("strips", strips);
    });
    Change("offers.json", [](const Json& offers) { offers["draw"][size_t{0}].Set("chance", 1); });
    SignIn();
  }
  void Change(const std::string& file, void (*change)(const Json&)) {
    const Json data = Json::Parse(Folder("content/server").Read(file).value());
    change(data);
    WriteContent("server/" + file, data.Write());
  }

  // At the end of a bet that has won, and brings no new level.
  void PlayUntilOffered(const char* offers) {
    Server().Script(Json::Parse(R"({"kept":"player","set":{"level":{"exp":0}}})"));
    SignIn();
    Server().Script(Json::Parse(fmt::format(R"({{"on":"results","game":"lucky_harbor","first":[{{"win":2,
        "bet_standard":1,"game":{{"freespins":0}},{},"events":[{{"type":"bet_finish"}}]}}]}})",
                                            offers)));
    Enter("lucky_harbor");
    Press("SpinControls/Spin");
    ASSERT_TRUE(Comes("Price"));
  }
  void LoseAnswer(const char* call, server::Cut cut = server::Cut::after) {
    Server().Add({.on = call, .cut = cut});
  }
  // A draw whose answer is lost, and that he buys again.
  void BuyDrawTwice() {
    LoseAnswer("double_win");
    Press("Price");
    ComeToRest();
    for (const char* button : {"Price", "Receive"}) Press(button);
  }
  // What he has, over the channel.
  void Tell() { Server().Script(Json::Parse(R"({"on":"balance"})")); }
  void EndBet() {
    EXPECT_TRUE(Until([this] { return !Get<slots::GameManager>().IsBetting().Current(); }));
  }
  void Spin() {
    EndBet();
    EXPECT_TRUE(Get<slots::GameManager>().StartBet());
  }
  // From the phone's store; the server refuses it for now.
  void Charge(const char* sku) {
    Answer("process_iap", "", 422);
    store::ProductInfo product;
    product.sku = sku;
    Get<store::PurchaseManager>().PurchaseAsync(product).Forget();
    ASSERT_TRUE(Comes(ok));
    Pass(0.5);
    Tap(ok);
    Pass(2);
    Tap(ok);  // he has been told that it waits
  }

  std::string Seen() {
    auto& user = Get<account::CurrentUser>();
    return fmt::format("{} {} {} {}, {}", user.Balance.Coin().Current(), user.Balance.Gem().Current(),
                       user.Balance.Box().Current(), user.Balance.Chip().Current(), user.Vip.Vp());
  }
  std::string Kept() {
    const Json player = ServerKeeps("player", Me()), has = player["balance"];
    return fmt::format("{} {} {} {}, {}", has["coin"].Text(), has["gem"].Text(), has["box"].Text(),
                       has["chip"].Text(), player["vip"]["vp"].Text());
  }
  // Taps what lies in his way, until nothing does any more.
  void ComeToRest() {
    for (int quiet = 0; quiet < 5; ++quiet) {
      Pass(1);
      for (const char* button : {ok, "Collect", "PurchaseResultWindow/Collect", "VipUpRewardWindow/Collect",
                                 "AssetsWindow_Purchase/Collect", "LevelUpWindow/Collect"}) {
        if (!Find(button)) continue;
        Pass(0.5);
        if (Find(button)) Tap(button);
        quiet = 0;
      }
      if (Find("LevelUpWindow")) quiet = 0;  // its award comes with its end
    }
  }
};

// He does it again at once. Where the server doesn't tell what he has, he is offered to start anew.
TEST_F(MoneyTest, WhatHasLostItsAnswerIsDoneOnce) {
  struct {
    const char* call;
    std::function<void()> act;
  } cases[] = {
      {"transfers", [this] { Get<account::UserDataSource>().SendCoin(7, 500'000'000).Forget(); }},
      {"exchange_chip", [this] { Get<store::BoxChipManager>().ChangeBoxToChip(20, {}); }},
      {"withdraw_box", [this] { Get<store::BankServiceV1>().WithdrawBox(1); }},
      {"donate", [this] { Get<club::ClubService>().DonateAsync(1000).Forget(); }},
      {"deposit", [this] { Get<club::ClubBankManager>().Deposit({.chip = 1000}); }},
      {"collect_all", [this] { Get<club::ClubService>().CollectAllRewards(2); }},
      {"redemptions", [this] { Get<account::CurrentUserRedeemCodeInfo>().GetAward("FOX7"); }},
  };
  for (auto [cut, isStrict] :
       {std::pair(server::Cut::before, false), {server::Cut::after, false}, {server::Cut::after, true}}) {
    WriteContent("server/strict.json", isStrict ? "true" : "false");
    for (auto& c : cases) {
      SCOPED_TRACE(fmt::format("{} {} {}", c.call, static_cast<int>(cut), isStrict));
      Begin();
      ASSERT_TRUE(Await(Get<club::ClubService>().JoinAsync(7)));
      const std::string before = Kept();
      LoseAnswer(c.call, cut);
      c.act();
      ASSERT_TRUE(Until([this] { return Get<net::EventQueueHttpClient>().HasLost(); }));
      c.act();
      const std::string told = core::Localized(isStrict ? "no_answer_restart" : "no_answer_of_money");
      ASSERT_TRUE(Until([&] { return Shows(told); }));
      auto isOfMoney = [](const std::string& call) { return !call.starts_with("GET"); };
      EXPECT_EQ(std::ranges::count_if(Calls(c.call), isOfMoney), 1);
      ComeToRest();
      EXPECT_EQ(Seen(), Kept());
      if (cut == server::Cut::before) EXPECT_EQ(Kept(), before);
    }
  }
}

TEST_F(MoneyTest, AgreesWithTheServerWhateverComesInBetween) {
  struct {
    const char* what;
    std::function<void()> act;
  } cases[] = {
      {"a balance after a winning spin has begun, which brings a new level",
       [this] {
         Enter("lucky_harbor");
         for (double after : {0.05, 0.6, 1.5}) {
           Spin();
           Pass(after);
           Tell();
         }
       }},
      {"the same before the bet is booked",
       [this] {
         Enter("lucky_harbor");
         Server().Add({.on = "confirm", .delay = 2});
         Spin();
         Pass(0.6);
         Tell();
         EndBet();
       }},
      {"a friend's coins while a win is being confirmed",
       [this] {
         Enter("lucky_harbor");
         Server().Add({.on = "confirm", .delay = 2});
         Spin();
         Pass(0.6);
         Server().Act(Me(), [](server::Casino& casino) { server::Add(casino, "coin", "gifts", 500); });
         Tell();
         EndBet();
       }},
      {"a gift and a late credit between the answer to Leave and the lobby",
       [this] {
         Enter("lucky_harbor");
         Charge("coins_6");
         Tap("Top/Leave");
         ASSERT_TRUE(Until([this] { return Calls("perform").size() > 0; }));
         Server().Ask(7, "POST gifts/send_to_user", Json::Object({{"id", "11"}, {"user_id", Me()}}));
         ASSERT_TRUE(Comes("BottomBar"));
       }},
      {"the reward of a task whose answer is lost",
       [this] {
         auto& tasks = Get<tasks::PersonalDailyTaskManager>();
         ASSERT_TRUE(Until([&] { return tasks.HasData(); }));
         Server().Act(Me(), [](server::Casino& casino) {
           const Json played =
               Json::Object({{"game", "any"}, {"currency", "coin"}, {"bet", 1'000'000}, {"win", 1'000'000}});
           for (int i = 0; i < 100; ++i)
             casino.features.Tell(server::Moment::played, casino, {.about = played});
         });
         ASSERT_TRUE(Until([&] { return !tasks.Collectable().empty(); }));
         LoseAnswer("tasks/collect");
         tasks.RequestCollectAsync(tasks.Collectable()).Forget();
         Pass(0.1);
         Tell();
       }},
      {"the loot of a club whose answer is lost",
       [this] {
         ASSERT_TRUE(Await(Get<club::ClubService>().JoinAsync(7)));
         LoseAnswer("collect");
         Get<club::ClubWallRewardsManager>().Collect(
             Server()
                 .Script(Json::Parse(R"({"shared":"club_life/7"})"))["shared"]["wall"][0]["id"]
                 .Integer());
         Pass(0.1);
         Tell();
       }},
      {"the award of a room whose answer is lost",
       [this] {
         Enter("lucky_harbor");
         Server().Script(
             Json::Parse(R"({"kept":"room_awards","set":{"a":{"bet_type":"coin","amount":500}}})"));
         LoseAnswer("perform");
         auto& session = Get<net::GameSyncService>();
         session.CompletePendingWin("a", true);
         ComeToRest();
         session.CompletePendingWin("a", true);
       }},
      {"the award of a room that he asks for while the game does",
       [this] {
         Enter("lucky_harbor");
         Server().Script(
             Json::Parse(R"({"kept":"room_awards","set":{"a":{"bet_type":"coin","amount":500}}})"));
         Server().Add({.on = "perform", .late = 1});  // his answer comes first
         auto& session = Get<net::GameSyncService>();
         session.CompletePendingWin("a", false);
         session.CompletePendingWin("a", true);
       }},
      {"a draw whose answer is lost, and that he buys again",
       [this] {
         PlayUntilOffered(R"("double_win_offer":{})");
         BuyDrawTwice();
       }},
      {"the same, and a round that he buys then",
       [this] {
         PlayUntilOffered(R"("double_win_offer":{},"re_spin_offer":{"rounds":0})");
         BuyDrawTwice();
         Press("Price");
         EndBet();
       }},
      {"a draw whose answer tells what he had before its prize",
       [this] {
         PlayUntilOffered(R"("double_win_offer":{})");
         const Json answer =
             Json::Parse(R"({"offset":[],"spin":[["half"],["half"],["half"]],"prize":{"coin":700}})");
         Server().Act(Me(), [&](server::Casino& casino) {
           server::Charge(casino, Json::Object({{"gem", 2}}));
           answer.Set("events", Json::Array({server::BalanceEvent(casino)}));
           server::Add(casino, "coin", "prizes", 700);
         });
         Server().Add({.on = "double_win", .answer = 200, .body = answer});
         for (const char* button : {"Price", "Receive"}) Press(button);
         EndBet();
         Pass(3);
         // The next telling holds it, and says the same as the one before.
         Server().Act(Me(), [](server::Casino& casino) {
           server::Charge(casino, Json::Object({{"coin", 700}}));
         });
         Await(Get<account::CurrentUser>().Inventory.SyncItems());
       }},
      {"two charges at a start",
       [this] {
         Charge("coins_6");
         Charge("gems_2");
         SignIn();
       }},
      {"a receipt that comes twice, and a refusal in between",
       [this] {
         Charge("coins_1");
         LoseAnswer("process_iap");
         SignIn();
         EXPECT_THROW(Server().Ask(Me(), "POST iap_purchases/free"), server::Refusal);
         Get<account::CurrentUser>()
             .PayAsync({{"gem", 1}}, {.api = "iap_purchases/free", .httpMethod = "POST", .isBusy = true})
             .Forget();
       }},
      {"a gift behind the answer that holds it, and a deposit whose own was lost",
       [this] {
         ASSERT_TRUE(Await(Get<club::ClubService>().JoinAsync(7)));
         Server().Act(Me(), [](server::Casino& casino) { server::Add(casino, "chip", "gifts", 300); });
         LoseAnswer("deposit");
         Get<club::ClubBankManager>().Deposit({.chip = 1000});
         auto& http = Get<net::EventQueueHttpClient>();
         ASSERT_TRUE(Until([&] { return http.HasLost(); }) && Until([&] { return !http.HasLost(); }));
         Server().Push(Json::Parse(R"([{"type":"change_balance","chip":300}])"), "PlayerChannel", Me());
       }},
      {"the last member leaves a club",
       [this] {
         ASSERT_TRUE(Await(Get<club::ClubService>().JoinAsync(7)));
         LoseAnswer("leave");
         Get<club::MyClubManager>().Quit();
       }},
  };
  for (auto& c : cases) {
    SCOPED_TRACE(c.what);
    Begin();
    c.act();
    ComeToRest();
    EXPECT_EQ(Seen(), Kept());
  }
}

// No server has to tell him what he has when he comes back to the lobby.
TEST_F(MoneyTest, WhoLeavesBeforeHisWinIsShownHasIt) {
  WriteContent("server/strict.json", "true");
  Begin();
  for (int exp : {0, 99'000}) {
    for (double after : {0.2, 1.0, 3.0}) {
      Server().Script(Json::Parse(fmt::format(R"({{"kept":"player","set":{{"level":{{"exp":{}}}}}}})", exp)));
      SignIn();
      Enter("lucky_harbor");
      Spin();
      Pass(after);
      Tap("Top/Leave");
      ASSERT_TRUE(Comes("BottomBar"));
      if (exp > 0 && after < 1) {
        Pass(2);
        EXPECT_TRUE(Find("LevelUpWindow")) << "it doesn't go with the machine";
      }
      ComeToRest();
      EXPECT_EQ(Seen(), Kept()) << exp << ' ' << after;
    }
  }
}

// The server has sold it, and he finds it when he comes back.
TEST_F(MoneyTest, WhoLeavesBeforeWhatHeHasBoughtIsPlayedHasPaidForIt) {
  WriteContent("server/strict.json", "true");
  Begin();
  PlayUntilOffered(R"("re_spin_offer":{"rounds":0})");
  Press("Price");
  ASSERT_TRUE(Until([this] { return Calls("re_spin").back().starts_with("POST"); }));
  for (double after : {0.3, 0.1, 5.0}) {
    Pass(after);
    Tap("Top/Leave");
    ASSERT_TRUE(Comes("BottomBar"));
    ComeToRest();
    EXPECT_EQ(Seen(), Kept()) << after;
    Enter("lucky_harbor");
  }
}

TEST_F(MoneyTest, ABetThatTheServerDropsCostsAndWinsNothing) {
  WriteContent("server/strict.json", "true");
  for (int bets : {1, 2}) {  // the answer comes during the last one
    SCOPED_TRACE(bets);
    Begin();
    Enter("lucky_harbor");
    Server().Add({.on = "confirm",
                  .delay = 25. * (bets - 1),
                  .answer = 422,
                  .body = Json::Parse(R"({"events":[{"type":"clear_pending_confirm_infos"}]})")});
    for (int bet = 0; bet < bets; ++bet) {
      Spin();
      ASSERT_TRUE(Comes("SuperWin"));
      Pass(5);
      Tap("SuperWin/Stage");
      ASSERT_TRUE(Goes("SuperWin"));
    }
    ASSERT_TRUE(Comes(ok));
    EXPECT_EQ(Seen(), Kept());
    Press(ok);  // he can't play on
    ASSERT_TRUE(Comes("BottomBar"));
    ComeToRest();
    EXPECT_EQ(Seen(), Kept());
  }
}

}  // namespace
}  // namespace tidewheel
