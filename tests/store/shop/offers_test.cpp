#include "engine/controls/button.h"
#include "server/base/features.h"
#include "shell/lobby/nodes/lobby_node_data_source.h"
#include "store/purchase_data_source.h"
#include "tests/store/store.h"

namespace tidewheel::store {
namespace {

class OffersTest : public StoreTest {
 protected:
  static std::string Offer(const char* group, int64_t end) {
    return fmt::format(R"({{"type":"add_iap_gift","name":"daily_offer","iap_item_group":"{}","end_time":{},
                           "add_to_entrance":true,"add_to_floating":true}})",
                       group, end);
  }
};

TEST_F(OffersTest, AnOfferHoldsItsListUntilTheServerTakesItAway) {
  SignIn();
  for (const std::string& unsold : {Offer("unknown", 0), Offer("daily_offer", Now())}) {
    EXPECT_FALSE(Play(unsold).IsRunning());
  }
  Play(Offer("daily_offer", 0)).Forget();
  Press("daily_offer/Panel/Close");
  Task<> list = Play(Offer("daily_offer", 0) + R"(,{"type":"change_balance","coin":5})");
  ASSERT_TRUE(Comes("daily_offer/Panel"));
  Pass(2);
  EXPECT_EQ(std::ranges::count(Get<shell::LobbyNodeDataSource>().Nodes().Current(), "daily_offer",
                               &shell::GalleryNode::name),
            1);
  EXPECT_TRUE(Find("FloatingOffer/Gift") && !Find("Gift/TimeLeft"));
  EXPECT_TRUE(Find("Items/2") && !Find("Items/3"));

  Await(Play(R"({"type":"update_promotion_group","iap_item_group":"daily_offer",
                 "infos":[{"sku":"treasure_3","price":"?","coin":7000}]})"));
  EXPECT_EQ(TextOf("Items/1/Buy/Label") + " " + TextOf("Items/1/Coins/Amount"), "US$9.99 7,000");
  EXPECT_FALSE(Find("Items/2"));
  EXPECT_EQ(Coins(), startCoins);

  Server().Push(Json::Parse(R"([{"type":"remove_iap_gift","name":"daily_offer"}])"));
  Await(list);
  EXPECT_FALSE(Find("daily_offer/Panel") || Find("FloatingOffer/Gift"));
  EXPECT_EQ(Coins(), startCoins + 5);
}

TEST_F(OffersTest, AnOfferMayBeShownInAWayOfItsOwn) {
  int shown = 0;
  installMore = [&](Container& game) {
    game.BindValue(CustomPromotionWindow{"daily_offer", [&]() -> Task<> {
                                           ++shown;
                                           co_return;
                                         }});
  };
  SignIn();
  Await(Play(Offer("daily_offer", 0)));
  EXPECT_EQ(shown, 1);
  EXPECT_FALSE(Find("daily_offer/Panel"));
}

TEST_F(OffersTest, AnOfferThatHasRunOutCannotBeBoughtUntilItGetsMoreTime) {
  SignIn();
  auto endIn = [&](int seconds) {
    Await(Play(fmt::format(R"({{"type":"update_gift","name":"daily_offer","iap_item_group":"daily_offer",
                               "add_to_floating":true,"end_time":{}}})",
                           Now() + seconds)));
  };
  auto state = [&] {
    return std::vector<bool>{Find("Items/1/Buy")->Get<Button>()->IsInteractable(), !!Find("Panel/TimeLeft"),
                             !Find("Panel/Expired"), !!Find("FloatingOffer/Gift")};
  };
  endIn(3);
  Tap("FloatingOffer/Gift");
  Pass(0.5);
  EXPECT_THAT(state(), testing::Each(true));
  Pass(3);
  EXPECT_THAT(state(), testing::Each(false));
  endIn(100);
  EXPECT_THAT(state(), testing::Each(true));
  EXPECT_EQ(TextOf("Panel/TimeLeft"), "00:01:40");
}

TEST_F(OffersTest, WhoHasLostAllFindsAnOfferInTheStoreOnce) {
  SignIn();
  TellServer(R"({"kept":"player","set":{"balance":{"coin":5}}})");
  SignIn();
  Tap("BuyCoins");
  Press("Panel/Rescue");
  Press("bankrupt_offer/Panel/Items/1/Buy");
  EXPECT_THAT(TextOf("bankrupt_offer/Panel/Text"), HasSubstr("you had 1,000,000 coins"));
  Press(ok);
  Press("PurchaseResultWindow/Collect");
  Pass(0.5);
  EXPECT_FALSE(Find("bankrupt_offer") || Find("Panel/Rescue"));
  EXPECT_EQ(Coins(), 2'000'005);
}

TEST_F(OffersTest, WhoLosesAllWhileHisLineIsDownFindsItWhenHeHasOneAgain) {
  for (const char* strict : {"false", "true"}) {
    ForgetAll();
    WriteContent("server/strict.json", strict);
    SignIn();
    BreakLine();
    TellServer(R"({"kept":"player","set":{"balance":{"coin":5}}})");
    Server().Act(Me(), [](server::Casino& casino) {
      const Json bet = Json::Parse(R"({"game":"lucky_harbor","currency":"coin","bet":1,"win":0})");
      casino.features.Tell(server::Moment::played, casino, {.about = bet});
    });
    ASSERT_TRUE(Until([this] { return HasLine(); }));
    Pass(0.1);
    EXPECT_TRUE(Get<PurchaseDataSource>().HasBankruptGift().First().Value()) << strict;
  }
}

TEST_F(OffersTest, WhatAWindowHasHeldUpReplacesNothingNewer) {
  SignIn();
  auto group = [](int coins) {
    return fmt::format(R"({{"type":"update_promotion_group","iap_item_group":"a","infos":[{{"coin":{}}}]}})",
                       coins);
  };
  auto catalogue = [](int coins, const char* list) {
    return fmt::format(R"({{"type":"update_purchase_data","{}":[],"promotions":{{"a":[{{"coin":{}}}],
                            "daily_offer":[],"treasure_offer":[]}}}})",
                       list, coins);
  };
  auto& source = Get<PurchaseDataSource>();
  for (const auto& [older, newer] : {std::pair(catalogue(1, "gems"), group(2)),
                                     {group(3), catalogue(4, "coins")},
                                     {catalogue(5, "items"), catalogue(6, "coins")}}) {
    SCOPED_TRACE(older);
    const Task<> list =
        Play(Offer("daily_offer", 0) + "," + older +
             R"(,{"type":"add_iap_gift","name":"treasure_offer","iap_item_group":"treasure_offer"})");
    ASSERT_TRUE(Comes("daily_offer/Panel"));
    Await(Play(newer + R"(,{"type":"update_gift","name":"a","iap_item_group":"a"},
                           {"type":"remove_iap_gift","name":"treasure_offer"},
                           {"type":"remove_iap_gift","name":"daily_offer"})"));
    const auto before = source.ObservePromotionGiftData("a").First().Value();
    Await(list);
    EXPECT_EQ(source.ObservePromotionGiftData("a").First().Value()->Infos.at(0).coin,
              before->Infos.at(0).coin);
  }
  EXPECT_THAT(source.Items().First().Value(), IsEmpty()) << "of which nothing newer was told";
}

// Only one of these houses says what it offers when it is asked what he has.
TEST_F(OffersTest, AnOfferThatHasJustGoneComesBackWhenTheServerHasBeenAsked) {
  for (const char* strict : {"false", "true"}) {
    SCOPED_TRACE(strict);
    ForgetAll();
    WriteContent("server/strict.json", strict);
    SignIn();
    auto floats = [this] { return !!Get<PurchaseDataSource>().HasPromotionEntrance().First().Value(); };
    Answer("free_bonus/get_free_coins", R"({"type":"remove_iap_gift","name":"daily_offer"})");
    Tap("FreeCoins/Chest");
    ASSERT_TRUE(Until([&] { return !floats(); }));
    Await(Play(R"({"type":"update_gift","name":"daily_offer","iap_item_group":"daily_offer",
                   "add_to_floating":true})"));
    EXPECT_FALSE(floats()) << "that may be older";
    EXPECT_TRUE(Until(floats, 5));
  }
}

class FreeCoinsTest : public StoreTest {
 protected:
  static constexpr const char* call = "free_bonus/get_free_coins";
  void SetUp() override {
    SignIn();
    Await(Play(R"({"type":"sync_server_time","time":4599},
                  {"type":"set_free_bonus","zuv_at":1000,"interval":3600,"amount":5000})"));
    Answer(
        call,
        R"({"type":"change_balance","coin":5000},{"type":"set_free_bonus","zuv_at":4600,"interval":10900})");
  }
};

TEST_F(FreeCoinsTest, ComeAtTheirTimeAndCountWhenTheyHaveLanded) {
  Pass(0.1);
  EXPECT_EQ(TextOf("Chest/Word"), "00:01");
  EXPECT_TRUE(Find("WatchAd"));
  Pass(1);
  EXPECT_EQ(TextOf("Chest/Word"), "READY");
  EXPECT_FALSE(Find("WatchAd"));

  Tap("FreeCoins/Chest");
  ASSERT_TRUE(Comes("FlyingCoin"));
  const double begun = Time::Now();
  std::set<int> coins;
  Tap("FreeCoins/Chest");  // impatient
  ASSERT_TRUE(Until([&] {
    for (Object* each : Find("FreeCoins")->Children()) {
      if (each->Name() == "FlyingCoin") coins.insert(each->Id());
    }
    return Coins() != startCoins;
  }));
  EXPECT_NEAR(Time::Now() - begun, 2.4, 0.15);
  EXPECT_THAT(coins, SizeIs(8));
  EXPECT_EQ(Coins(), startCoins + 5000);
  EXPECT_THAT(Calls(call), SizeIs(1));
  EXPECT_EQ(TextOf("Chest/Word"), "03:01");
}

TEST_F(FreeCoinsTest, CountAlsoWhenTheStoreClosesDuringTheirFlight) {
  Open();
  EXPECT_EQ(TextOf("Panel/FreeCoins/Amount"), "5,000");
  Press("Panel/FreeCoins/Collect");
  Pass(1);
  EXPECT_EQ(Coins(), startCoins);
  Tap("StoreWindow/Panel/Close");
  Pass(3);
  EXPECT_EQ(Coins(), startCoins + 5000);
}

TEST_F(StoreTest, FreeCoinsWhoseAnswerIsLostAreGivenOnce) {
  SignIn();
  TellServer(R"({"on":"get_free_coins","cut":"after"})");
  Tap("FreeCoins/Chest");
  Press(ok);
  Press("FreeCoins/Chest");  // his game has asked what he has, and knows better
  Pass(4);
  EXPECT_THAT(Calls("get_free_coins"), SizeIs(1));
  EXPECT_THROW(As(Me(), "PUT free_bonus/get_free_coins"), server::Refusal);
  EXPECT_EQ(Coins(), startCoins + 50'000);
  EXPECT_NE(TextOf("Chest/Word"), "READY");
}

}  // namespace
}  // namespace tidewheel::store
