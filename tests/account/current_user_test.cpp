/*
 * Checks what a player owns while purchases, gains and server messages cross each other. The
 * fixture wires the account services to one event map and a fake web, feeds them JSON events
 * through Run and lines up the answers to their requests. A price leaves the purse at once, and
 * the outcome of the sale decides whether it returns, except where the server has told the amount
 * in the meantime. Time is simulated, so a delayed answer, a repeated question or a one-second
 * show moves on when a test advances the loop.
 */
#include "account/current_user.h"

#include "engine/task/waits.h"
#include "tests/account/events.h"
#include "tests/account/listener.h"
#include "tests/net/fake_web.h"

namespace tidewheel::account {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// Shows what he receives for a second.
struct ReceivingListener : Listener, ICurrentUserListener, Scoped {
  // The name is noted before the wait, so told lists shows that have begun. The "broken" one
  // throws after its second, to prove that a failed show doesn't cost the player his gain.
  Task<> ReceiveAssets(ChangeAssetsData data) override {
    told.push_back("receives by " + data.display);
    co_await Seconds(1);
    if (data.display == "broken") throw std::runtime_error("a display");
  }
};

// Members are built from top to bottom and destroyed in reverse. Each service takes references to
// those above it, so user has to stay last and client has to follow web and status.
class CurrentUserTest : public EventsTest {
 protected:
  // The body runs after all members exist, so the services hear these first events. Tests that
  // don't sync again start from 100 coins, 5 gems and 3 keys.
  CurrentUserTest() {
    client->SetUrlBase("https://game");
    client->SetApiVersion(1);
    Run(R"({"type":"sync_balance","coin":100,"gem":5},
           {"type":"sync_inventory_data","items":[{"name":"key","amount":3}]})");
  }
  // Coins, gems, keys.
  std::vector<int64_t> Amounts() const {
    return {balance->Coin().Current(), balance->Gem().Current(), inventory->GetAmount("key")};
  }

  net::FakeWeb web;
  SimulatedNetwork network;
  net::SystemStatus status{network};
  Owned<net::EventQueueHttpClient> client =
      MakeOwned<net::EventQueueHttpClient>(*runner, status, web, nullptr);
  ReceivingListener listener;
  Owned<CurrentUserInfo> info = MakeOwned<CurrentUserInfo>(*client, events);
  Owned<CurrentUserBalance> balance = MakeOwned<CurrentUserBalance>(events, listener);
  Owned<CurrentUserLevelExp> levelExp = MakeOwned<CurrentUserLevelExp>(events);
  Owned<CurrentUserVip> vip = MakeOwned<CurrentUserVip>(events, listener);
  Owned<InventoryDataSource> inventory = MakeOwned<InventoryDataSource>(events, *client, listener);
  Owned<CurrentUser> user =
      MakeOwned<CurrentUser>(*info, *balance, *levelExp, *vip, *inventory, listener, events, *client);
};

TEST_F(CurrentUserTest, SpendsByName) {
  Completion<bool> sale;
  // The callback hands out the task of sale, so a purchase hangs until the test settles it and the
  // state in between can be checked.
  auto pay = [&](Assets price) {
    return user->PayForAsync(std::move(price), [&] { return sale.GetTask(); });
  };
  const Task<bool> purchase = pay({{"key", 2}, {"coin", 100}, {"gem", 1}});
  // The price is gone before the sale has an outcome: 100-100, 5-1 and 3-2.
  EXPECT_THAT(Amounts(), ElementsAre(0, 4, 1));
  sale.Set(false);
  EXPECT_FALSE(purchase.Value());
  EXPECT_THAT(Amounts(), ElementsAre(100, 5, 3));

  sale = {};
  sale.Set(true);
  EXPECT_TRUE(pay({}).Value());
  EXPECT_FALSE(pay({{"coin", 100}, {"gem", 6}, {"key", 4}}).Value());
  EXPECT_FALSE(pay({{"coin", 100}, {"key", 4}, {"gem", 6}}).Value());
  EXPECT_FALSE(pay({{"chip", 1}}).Value());
  EXPECT_THAT(listener.told, ElementsAre("gem", "key", "chip"));
  EXPECT_THAT(Amounts(), ElementsAre(100, 5, 3));
}

TEST_F(CurrentUserTest, APriceComesBackOnceUnlessTheServerHasSoldAlsoAfterItsWindowHasClosed) {
  struct {
    int status;
    const char* events;
    // Coins, gems and keys once the answer is in. A refused call gives back only what its own
    // events don't tell: told 5 gems, the player has 5 and not 7, while the untold key returns and
    // makes 3.
    std::vector<int64_t> after;
  } cases[] = {
      {200, "", {100, 3, 2}},
      {200, "{}", {100, 3, 2}},  // sold, though its list breaks off
      {422, "", {100, 5, 3}},
      {422, R"({"type":"sync_balance","coin":7,"gem":5})", {7, 5, 3}},
      {422, R"({"type":"sync_inventory_data","items":[{"name":"key","amount":3}]})", {100, 5, 3}},
  };
  // Without a delay the answer would be there before the taken price could be checked.
  web.delay = 1;
  struct Window : Scoped {
    Task<> BuyAsync(CurrentUser* user) {
      co_await user->PayAsync({{"gem", 2}, {"key", 1}},
                              {.api = "gifts", .httpMethod = "POST", .isBusy = true});
    }
  };
  for (auto& c : cases) {
    SCOPED_TRACE(fmt::format("{} {}", c.status, c.events));
    // Amounts are set, not added, so each case starts from the same purse whatever the last one
    // left.
    Run(R"({"type":"sync_balance","coin":100,"gem":5},
           {"type":"sync_inventory_data","items":[{"name":"key","amount":3}]})");
    web.sent.clear();
    web.answers = {{.status = c.status, .body = fmt::format(R"({{"events":[{}]}})", c.events)}};
    // The temporary owner dies at the end of this statement, so the window is gone a second before
    // the answer comes. The price must be settled all the same.
    MakeOwned<Window>()->BuyAsync(user.Get()).Forget();
    EXPECT_THAT(Amounts(), ElementsAre(100, 3, 2));
    loop.Advance(10);
    EXPECT_EQ(Amounts(), c.after);
    EXPECT_EQ(web.sent.size(), 1);
  }
  // The purse holds 5 gems after the last case, so this fails at once and no request goes out.
  EXPECT_FALSE(user->PayAsync({{"gem", 6}}, {.api = "gifts", .isBusy = true}).Value());
  EXPECT_EQ(web.sent.size(), 1);
}

TEST_F(CurrentUserTest, ABalanceThatIsToldWhileACallIsUnderWayHoldsItsPrice) {
  web.delay = 1;
  for (int status : {200, 422}) {
    Run(R"({"type":"sync_balance","coin":100,"gem":5})");
    web.answers = {{.status = status, .body = R"({"events":[]})"}};
    user->PayAsync({{"gem", 2}}, {.api = "gifts", .httpMethod = "POST", .isBusy = true}).Forget();
    EXPECT_EQ(balance->Gem().Current(), 3);
    // The told 3 is 5 less the price of 2. Taking the price off again would give 1, and returning
    // it after the 422 would give 5, so both outcomes have to end at 3.
    Run(R"({"type":"sync_balance","coin":100,"gem":3})");
    EXPECT_EQ(balance->Gem().Current(), 3);
    loop.Advance(4);
    EXPECT_EQ(balance->Gem().Current(), 3) << status;
  }
}

// Few servers tell the balance when they are asked what he owns.
TEST_F(CurrentUserTest, APriceWithoutAnAnswerComesBackWhenNothingIsTold) {
  const char* items = R"({"events":[{"type":"sync_inventory_data","items":[{"name":"key","amount":3}]}]})";
  for (const WebResponse& answer : {WebResponse{.status = 200, .body = items}, {.status = 404}}) {
    // Used up in order: the purchase breaks off, the first question about it times out, and the
    // second question gets the answer of this round.
    web.answers = {{.failure = WebFailure::Network}, {.failure = WebFailure::Timeout}, answer};
    web.sent.clear();
    user->PayAsync({{"gem", 2}}, {.api = "gifts", .httpMethod = "POST", .isBusy = true}).Forget();
    loop.Advance(4);
    EXPECT_EQ(balance->Gem().Current(), 3) << "while the game asks";
    // Refused while the first is unclear. The two requests so far are the purchase and the first
    // question, and the refused one takes no gems either.
    user->PayAsync({{"gem", 2}}, {.api = "gifts", .httpMethod = "POST", .isBusy = true}).Forget();
    EXPECT_EQ(web.sent.size(), 2) << "nor can he do it again";
    loop.Advance(2);
    // Neither answer tells a balance, so the taken 2 gems go back on the 3.
    EXPECT_EQ(balance->Gem().Current(), 5);
    EXPECT_FALSE(client->HasLost());
  }
}

// Nobody knows whether it was done: the price stays taken, and the same isn't done again, until the server
// has told what he has.
TEST_F(CurrentUserTest, ACallOfMoneyWithoutAnAnswerIsClearedUpBeforeItIsSentAgain) {
  std::vector<bool> unknown;
  client->SetDefaultErrorHandler([&](const WebResponse&, bool isUnknown) { unknown.push_back(isUnknown); });
  auto pay = [&](const char* to) {
    const Task<bool> sale =
        user->PayAsync({{"gem", 2}, {"key", 1}}, {.api = to, .httpMethod = "POST", .isBusy = true});
    // A sale that is still running counts as not done. The web answers without delay here, so a
    // call that goes through is finished by now.
    return !sale.IsRunning() && sale.Value();
  };
  const WebResponse cut{.failure = WebFailure::Network}, done{.status = 200, .body = R"({"events":[]})"};
  // In order of use: the gift, the first question, the transfer, the second question, and the gift
  // once more. The second try of the gift uses none, as it is never sent.
  web.answers = {cut,
                 cut,
                 done,
                 {.status = 200, .body = R"({"events":[{"type":"sync_balance","coin":100,"gem":3},
      {"type":"sync_inventory_data","items":[{"name":"key","amount":2}]}]})"},
                 done};
  EXPECT_FALSE(pay("gifts"));
  EXPECT_THAT(Amounts(), ElementsAre(100, 3, 2));
  EXPECT_FALSE(pay("gifts"));
  EXPECT_THAT(Amounts(), ElementsAre(100, 3, 2));
  EXPECT_TRUE(pay("transfers"));  // all else can be done
  // Both prices are out now, that of the unclear gift and that of the transfer: 5-2-2 gems and
  // 3-1-1 keys.
  EXPECT_THAT(Amounts(), ElementsAre(100, 1, 1));
  EXPECT_EQ(web.sent.size(), 3);

  loop.Advance(6);  // the question itself has got no answer at first
  // The server's 3 gems and 2 keys are the first purse less one price, that of the transfer. This
  // answer also frees the gift to be sent again.
  EXPECT_THAT(Amounts(), ElementsAre(100, 3, 2)) << "the gift wasn't sold";
  ASSERT_EQ(web.sent.size(), 4);
  EXPECT_EQ(web.sent[3].request.url, "https://game/api/v1/inventory");
  EXPECT_TRUE(pay("gifts"));
  EXPECT_EQ(web.sent.size(), 5);
  EXPECT_THAT(unknown, ElementsAre(true, true));

  // What surely never went out costs nothing.
  web.answers = {{.failure = WebFailure::Network, .isUnsent = true}};
  // A purse unlike the earlier ones, so that 9 and 9 afterwards can only mean that the price came
  // back without a question to the server.
  Run(R"({"type":"sync_balance","coin":100,"gem":9}, {"type":"sync_inventory_data","items":[{"name":"key","amount":9}]})");
  EXPECT_FALSE(pay("gifts"));
  EXPECT_THAT(Amounts(), ElementsAre(100, 9, 9));
  EXPECT_THAT(unknown, ElementsAre(true, true, false));
}

TEST_F(CurrentUserTest, AGainComesHoweverItsShowEndsButNotOnTopOfANewerBalance) {
  Completion<> closed, overtaken;
  user->GainAsync({{"coin", 500}, {"key", 2}}, closed.GetTask()).Forget();
  EXPECT_THAT(Amounts(), ElementsAre(100, 5, 3));
  // Even a cancelled show pays: 100+500 coins and 3+2 keys.
  closed.Cancel();
  EXPECT_THAT(Amounts(), ElementsAre(600, 5, 5));

  user->GainAsync({{"coin", 500}, {"key", 2}}, overtaken.GetTask()).Forget();
  // The told 1100 is newer than the gain, so its 500 coins aren't added. The keys weren't told, so
  // 5 become 7.
  Run(R"({"type":"sync_balance","coin":1100,"gem":5})");
  overtaken.Set();
  EXPECT_THAT(Amounts(), ElementsAre(1100, 5, 7));
}

TEST_F(CurrentUserTest, WhatTheServerTellsDuringTheFirstGainOfAnAnswerHoldsTheSecondToo) {
  const std::string gain = R"({"type":"change_assets","display":"gifts","assets":{"coin":500,"key":2}})";
  const std::string told = R"({"type":"sync_balance","coin":1100,"gem":5},
                              {"type":"sync_inventory_data","items":[{"name":"key","amount":7}]})";
  // The second gain waits behind the one-second show of the first. The message comes in during
  // that show, and neither gain may be added to it.
  Run(gain + "," + gain);
  Run(told);
  loop.Advance(3);
  EXPECT_THAT(Amounts(), ElementsAre(1100, 5, 7));

  // What the same answer tells before a gain doesn't hold it.
  Run(gain + "," + told + "," + gain);
  // Longer than both shows together. The last gain stands behind the message in the same list, so
  // it adds to it: 1100+500 coins and 7+2 keys.
  loop.Advance(3);
  EXPECT_THAT(Amounts(), ElementsAre(1600, 5, 9));
}

TEST_F(CurrentUserTest, ReceivesWhatWasShownToHim) {
  auto change = [this](const char* display) {
    Run(fmt::format(R"({{"type":"change_assets","display":"{}","assets":{{"coin":500,"key":2}}}})", display));
  };
  change("");
  EXPECT_THAT(Amounts(), ElementsAre(600, 5, 5));
  EXPECT_THAT(listener.Take(), IsEmpty());
  for (const char* display : {"gifts", "broken"}) {
    std::vector<int64_t> before = Amounts();
    change(display);
    // Nothing is booked while the show is on; just past its second the gain is there, also after
    // the one that throws.
    EXPECT_EQ(Amounts(), before);
    loop.Advance(1.1);
    EXPECT_THAT(Amounts(), ElementsAre(before[0] + 500, 5, before[2] + 2));
  }
  EXPECT_THAT(listener.told, ElementsAre("receives by gifts", "receives by broken"));

  // Items come before coins.
  int64_t keys = 0;
  // Reads the keys at the moment the coins change. Three gains have made 9 of the first 3 keys, so
  // 11 shows that the fourth had booked its keys before it told the coins.
  Subscription watching = balance->Coin().Changes().Subscribe([&] { keys = inventory->GetAmount("key"); });
  change("");
  EXPECT_EQ(keys, 11);
}

// A user_type that isn't known, such as "Robot", counts as a device user. The id is beyond 32
// bits, and the nested lucky_box must not keep the rest from being read.
TEST_F(CurrentUserTest, IsWhoTheServerSays) {
  struct {
    const char* name;
    UserType type;
  } cases[] = {{"NewUser", UserType::Device},    {"DeviceUser", UserType::Device},
               {"FbUser", UserType::Facebook},   {"AppleUser", UserType::Apple},
               {"WeChatUser", UserType::WeChat}, {"EmailUser", UserType::Email},
               {"Robot", UserType::Device}};
  for (auto& c : cases) {
    Run(fmt::format(
        R"({{"type":"sync_self_profile","id":5000000000,"uuid":"u5","nickname":"Lin","user_type":"{}",
                        "subscribe_level":2,"lucky_box":{{"any":[1]}}}})",
        c.name));
    EXPECT_EQ(info->UserType(), c.type) << c.name;
  }
  EXPECT_EQ(user->UserId(), 5'000'000'000);
  EXPECT_EQ(user->UuId(), "u5");
  EXPECT_EQ(info->Nickname().Current(), "Lin");
  EXPECT_EQ(info->SubscribeLevel.Current(), 0);
}

// What he changes of himself comes back by events.
TEST_F(CurrentUserTest, StaysAsHeIsWhenAWindowBeforeOlderNewsCloses) {
  // The number goes into both the nickname and the vp, so the results tell which call had the last
  // word.
  auto run = [this](const std::string& before, int number) {
    Run(before + fmt::format(R"({{"type":"sync_self_profile","nickname":"{0}"}},
                                {{"type":"sync_self_vip_info","vp":{0}}})",
                             number));
  };
  const std::string level =
      R"({"type":"sync_level_values","level":1,"level_config":[{"level_up_exp":100}]},)";
  run(level, 1);
  // These events queue behind the show. By the time it ends, number 3 and the 50 points have come,
  // and the older news must not undo them.
  run(R"({"type":"change_assets","display":"window"},)" + level, 2);
  run("", 3);
  levelExp->AddExp(50);
  loop.Advance(2);
  EXPECT_EQ(info->Nickname().Current(), "3");
  EXPECT_EQ(vip->Vp(), 3);
  // 50 of 100 points: the late level message hasn't set them back.
  EXPECT_EQ(levelExp->ExpPercentage(), 0.5f);
}

TEST_F(CurrentUserTest, AsksTheServerToChangeHisProfile) {
  Run(R"({"type":"sync_self_profile","id":42,"nickname":"Lin"})");
  EXPECT_TRUE(info->UpdateProfile({{"nickname", "Mei"}}).Value());
  // Success alone doesn't change the nickname; that takes a sync_self_profile event.
  EXPECT_EQ(info->Nickname().Current(), "Lin");
  web.answers = {{.status = 422}};
  EXPECT_FALSE(info->UpdateLocale("zh-CN").Value());
  ASSERT_EQ(web.sent.size(), 2);
  // The user id in the path is the 42 from the event, so a profile has to be synced before an
  // update.
  for (const auto& each : web.sent) EXPECT_EQ(each.request.url, "https://game/api/v1//users/42");
  EXPECT_EQ(web.sent[0].request.body, "nickname=Mei&_method=PUT");
  EXPECT_EQ(web.sent[1].request.body, "locale=zh-CN&_method=PUT");
}

}  // namespace
}  // namespace tidewheel::account
