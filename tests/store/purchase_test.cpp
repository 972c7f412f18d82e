#include "engine/platform/url_opener.h"
#include "server/store/catalogue.h"
#include "shell/launcher.h"
#include "shell/scenes/scene_loader.h"
#include "store/free_coin_manager.h"
#include "store/pay_manager.h"
#include "store/pei_qr_window.h"
#include "store/purchase_manager.h"
#include "tests/store/store.h"

namespace tidewheel::store {
namespace {

class PurchaseTest : public StoreTest {
 protected:
  // Up to the phone's store.
  Task<bool> Buy(const std::string& sku, const std::string& pack = {}) {
    ProductInfo product;
    product.sku = sku;
    product.pack = pack;
    Task<bool> result = Get<PurchaseManager>().PurchaseAsync(product);
    Press(ok);
    Pass(0.1);
    return result;
  }
  // Whatever a purchase shows, until it has ended.
  bool CollectAll(const Task<bool>& purchase) {
    for (int i = 0; i < 10 && purchase.IsRunning(); ++i) {
      Pass(1);
      if (Shows("Collect")) TapText("Collect");
    }
    return Await(purchase);
  }
  bool IsBusy() { return Get<net::SystemStatus>().IsBusy().First().Value(); }
  int64_t FreeCoins() { return Get<FreeCoinManager>().AmountObservable().First().Value(); }
};

struct CountingAttribution : shell::IAttributionSdk, Scoped {
  void SendEvent(const std::string& name, const Json&) override { purchases += name == "purchase"; }
  int purchases = 0;
};

TEST_F(PurchaseTest, APackGoesFromTheNoticeToTheBalanceOnce) {
  SignIn();
  SellOnePack();
  Open();
  EXPECT_EQ(TextOf("Pack/Buy/Label"), "US$0.99");
  Answer(receipts, "", 500);
  Answer(receipts, R"({"type":"purchase_completed"},{"type":"change_balance","coin":1000})");
  Tap("Pack/Buy");
  Pass(2);
  EXPECT_TRUE(Shows(Localized("news_safe_tips")));
  EXPECT_THAT(Charges(), IsEmpty());
  Tap(ok);

  ASSERT_TRUE(Until([&] {
    return Shows(Localized("network_not_reachable_description") + "\n" + Localized("payment_is_kept"));
  }));
  EXPECT_TRUE(Charges().at(0).isPending);
  Press(ok);
  ASSERT_TRUE(Comes("PurchaseResultWindow"));
  const auto posts = Calls(receipts);
  ASSERT_THAT(posts, SizeIs(2));
  EXPECT_EQ(posts[0], posts[1]);
  const Json info = Json::Parse(Server().Received(receipts)[0].fields["purchase_info"].Text());
  EXPECT_EQ(info, Json::Object({{"user_id", ServerKeeps()["profile"]["id"]},
                                {"server_url", Server().Url()},
                                {"pack", "small"}}));
  EXPECT_FALSE(Charges().at(0).isPending);
  EXPECT_EQ(TextOf("Gains/Coins"), "1,000");
  EXPECT_FALSE(Find("Gains/Gems"));
  Pass(3);
  EXPECT_EQ(Coins(), startCoins);
  Tap("PurchaseResultWindow/Collect");
  Pass(0.1);
  EXPECT_EQ(Coins(), startCoins + 1000);

  SignIn();
  const size_t before = Calls(receipts).size();
  Pass(3);
  EXPECT_THAT(Charges(), SizeIs(1));
  EXPECT_THAT(Calls(receipts), SizeIs(before));
  EXPECT_EQ(Coins(), startCoins);  // the server has never heard of it
}

TEST_F(PurchaseTest, AFailureOfThePhonesStoreIsToldAndLeavesNothing) {
  SignIn();
  TellPhone(R"({"failure":"UserCancelled"})");
  for (auto [sku, title, text] :
       {std::tuple("coins_1", "Purchase not completed", "You have canceled. Nothing was charged."),
        {"unheard_of", "Purchase failed",
         "The app store doesn't have this product. You were not charged."}}) {
    EXPECT_FALSE(Await(Buy(sku)));
    Pass(0.1);
    EXPECT_TRUE(Shows(title) && Shows(text));
    EXPECT_FALSE(IsBusy());
    Press(ok);
    Pass(0.1);
  }
  EXPECT_THAT(Calls(receipts), IsEmpty());
}

TEST_F(PurchaseTest, WaitsForThePhonesStoreAsLongAsTheServerSays) {
  Start();
  TellPhone(R"({"starts":false})");
  ASSERT_TRUE(Comes("BottomBar"));
  Pass(3);
  Await(Play(R"({"type":"init_purchase","ids":{"consumables":["coins_1"]},"init_purchase_time_out":2})"));
  Task<bool> purchase = Buy("coins_1");
  Pass(1.6);
  EXPECT_TRUE(purchase.IsRunning() && IsBusy());
  Pass(0.5);
  EXPECT_TRUE(Shows(Localized("native_purchase_not_init")));
  EXPECT_FALSE(IsBusy());
  Press(ok);
  Pass(0.1);

  TellPhone(R"({"seconds":1.5})");
  EXPECT_TRUE(CollectAll(Buy("coins_1")));
  ExpectWhatTheServerHas();
}

TEST_F(PurchaseTest, EveryKindOfProductIsCreditedOnceThoughItsAnswerIsLost) {
  SignIn();
  for (const char* sku : {"coins_6", "gems_2", "bundle_3", "daily_1"}) {
    SCOPED_TRACE(sku);
    TellServer(R"({"on":"process_iap","cut":"after"})");
    EXPECT_TRUE(CollectAll(Buy(sku)));
    ExpectWhatTheServerHas();
  }
  EXPECT_THAT(Calls(receipts), SizeIs(8));
  // The sale's pack, the gifts of two levels, the bundle and the offer.
  EXPECT_EQ(Coins(), startCoins + 60'000'000 + 350'000 + 1'000'000 + 1'500'000);
  EXPECT_EQ(Get<account::CurrentUserVip>().CurrentVip(), (account::Vip{2, 0}));
  EXPECT_FALSE(Find("FloatingOffer/Gift"));
}

TEST_F(PurchaseTest, ABalanceToldBetweenALostAnswerAndItsRepeatHoldsTheGain) {
  SignIn();
  for (const char* sku : {"coins_6", "bundle_3"}) {
    SCOPED_TRACE(sku);
    TellServer(R"({"on":"process_iap","cut":"after","times":6})");
    Task<bool> purchase = Buy(sku);
    ASSERT_TRUE(Until([&] { return Shows(Localized("network_error_title")); }));
    Get<PayManager>().ConfirmPay();  // is answered with all that he has
    Press(ok);
    EXPECT_TRUE(CollectAll(purchase));
    EXPECT_FALSE(Charges().back().isPending);
    ExpectWhatTheServerHas();
  }
}

TEST_F(PurchaseTest, AReceiptThatGetsNoAnswerIsSpokenOfOnceAndSentOnUnseen) {
  SignIn();
  TellServer(R"({"on":"process_iap","answer":500,"times":4})");
  Task<bool> purchase = Buy("coins_1");
  ASSERT_TRUE(Until([&] { return Shows(Localized("network_error_title")); }));
  Press(ok);
  Pass(29);
  EXPECT_FALSE(Find("DialogWindow"));
  EXPECT_THAT(Calls(receipts), SizeIs(4));
  EXPECT_TRUE(Charges().at(0).isPending);
  EXPECT_TRUE(CollectAll(purchase));
  ExpectWhatTheServerHas();
}

TEST_F(PurchaseTest, AChangeOfSceneHoldsBackNeitherReceiptNorGain) {
  SignIn();
  Answer(receipts, "", 500);
  Task<bool> purchase = Buy("coins_1");
  ASSERT_TRUE(Until([&] { return Shows(Localized("network_error_title")); }));
  Await(Get<shell::ISceneLoader>().LoadAsync("Lobby"));
  ASSERT_TRUE(Comes("PurchaseResultWindow"));
  Await(Get<shell::ISceneLoader>().LoadAsync("Lobby"));
  EXPECT_TRUE(Await(purchase));
  EXPECT_EQ(Coins(), startCoins + 750'000);
}

TEST_F(PurchaseTest, AWheelThatHeHasBoughtWaitsForTheLobbyAndIsNoQuestion) {
  SignIn();
  Answer(receipts, "", 500);
  Task<bool> purchase = Buy("wheel_again");
  ASSERT_TRUE(Until([&] { return Shows(Localized("network_error_title")); }));
  Enter("lucky_harbor");
  Await(purchase);
  EXPECT_FALSE(Comes("DialogWindow", 12));
  Tap("Top/Leave");
  EXPECT_TRUE(Comes("DailyWheelBonus"));
}

TEST_F(PurchaseTest, ARefusedChargeOutlastsAFreePackAndIsCreditedAtTheNextStart) {
  installMore = [](Container& game) { game.Bind<CountingAttribution>().As<shell::IAttributionSdk>(); };
  SignIn();
  Answer(receipts, "", 422);
  EXPECT_FALSE(Await(Buy("coins_1")));

  TellServer(R"({"kept":"purchases","set":{"times":{"coins_1":4}}})");
  Server().Act(Me(), [](server::Casino& casino) {
    EXPECT_EQ(server::Catalogue(casino)["coins"][0]["vip"], "") << "a free pack brings no points";
  });
  Get<PurchaseManager>().FreePurchase({.sku = "coins_1"});
  Press("PurchaseResultWindow/Collect");
  Get<PurchaseManager>().FreePurchase({.sku = "coins_1"});  // there is no second one
  Pass(1);
  EXPECT_EQ(Coins(), startCoins + 750'000);
  EXPECT_TRUE(Charges().at(0).isPending);
  EXPECT_EQ(Get<CountingAttribution>().purchases, 0);

  Start();
  Press("PurchaseResultWindow/Collect");
  Pass(0.1);
  EXPECT_EQ(Coins(), startCoins + 1'500'000);
  EXPECT_FALSE(Charges().at(0).isPending);
  EXPECT_EQ(Get<CountingAttribution>().purchases, 1);
}

TEST_F(PurchaseTest, WhoseReceiptIsNotTakenLearnsOnceThatItWaits) {
  SignIn();
  for (auto [sku, explanation, status, told] :
       {std::tuple("coins_1", "", 422, "receipt_taken_later"),
        {"coins_2", "", 200, "receipt_taken_later"},
        {"gems_1", R"({"type":"error","msg":"not_sold"})", 422, "not_sold"},
        {"gems_2", R"({"type":"error","msg":"not_sold"})", 200, "not_sold"},
        {"gems_3", R"({"type":"render_dialog","content":"Not today"})", 422, "Not today"}}) {
    Answer(receipts, explanation, status);
    const Task<bool> purchase = Buy(sku);
    EXPECT_TRUE(Until([&] { return Shows(Localized(told)); }));
    Press(ok);
    EXPECT_FALSE(Await(purchase));
    Pass(1);
    EXPECT_FALSE(Find("DialogWindow"));
  }
}

TEST_F(PurchaseTest, OnlyTheFirstWordOfACompletedPurchaseCounts) {
  installMore = [](Container& game) { game.Bind<CountingAttribution>().As<shell::IAttributionSdk>(); };
  SignIn();
  Answer(receipts, R"({"type":"purchase_completed"},{"type":"purchase_completed"})");
  int completed = 0;
  const Task<bool> purchase = Get<PurchaseManager>().PurchaseAsync({.sku = "coins_1"}, [&] { ++completed; });
  Press(ok);
  EXPECT_TRUE(Await(purchase));
  EXPECT_EQ(completed, 1);
  EXPECT_EQ(Get<CountingAttribution>().purchases, 1);
}

TEST_F(PurchaseTest, AChargeThatIsMadeWhileTheGameBeginsAnewIsCredited) {
  SignIn();
  TellPhone(R"({"seconds":12})");
  Buy("coins_1").Forget();
  TellPhone("{}");
  Get<shell::Launcher>().Reboot();
  Pass(0.1);
  ASSERT_TRUE(Comes("TopBar"));
  Pass(3);
  EXPECT_THAT(Charges(), IsEmpty());
  Press("PurchaseResultWindow/Collect");
  Pass(0.1);
  EXPECT_THAT(Calls(receipts), SizeIs(1));
  EXPECT_FALSE(Charges().at(0).isPending);
  ExpectWhatTheServerHas();
}

TEST_F(PurchaseTest, ASecondTapLeavesTheRecordOfAChargeThatWaits) {
  SignIn();
  Answer(receipts, "", 422);
  EXPECT_FALSE(Await(Buy("coins_1", "sale")));
  Press(ok);
  TellServer(fmt::format(R"({{"kept":"purchases","set":{{"sale_end":{}}}}})", Now() - 60));
  EXPECT_FALSE(Await(Buy("coins_1")));
  Pass(0.1);
  EXPECT_TRUE(Shows(Localized("paid_not_delivered")));
  Start();
  Press("PurchaseResultWindow/Collect");
  Pass(0.1);
  EXPECT_EQ(Coins(), startCoins + 750'000);
  EXPECT_THAT(Charges(), SizeIs(1));
}

TEST_F(PurchaseTest, AHouseCreditsItsOwnChargesAndThoseWithoutARecord) {
  SignIn();
  const std::string port = Server().Url().substr(Server().Url().rfind(':'));
  const std::pair<std::string, bool> cases[] = {{Server().Url(), true},
                                                {"", true},
                                                {"http://elsewhere.example" + port, false},
                                                {"http://127.0.0.1:1", false}};
  for (int64_t number = 0; const auto& [house, isCredited] : cases) {
    const Json receipt =
        Json::Object({{"transaction_id", std::to_string(++number)}, {"product_id", "coins_1"}});
    const int64_t before = ServerKeeps()["balance"]["coin"].Integer();
    try {
      As(Me(), "POST iap_purchases/process_iap",
         {{"receipt", receipt.Write()}, {"purchase_info", Json::Object({{"server_url", house}}).Write()}});
    } catch (const server::Refusal&) {
    }
    EXPECT_EQ(ServerKeeps()["balance"]["coin"].Integer() - before, isCredited ? 750'000 : 0) << house;
  }
}

TEST_F(PurchaseTest, AReceiptThatWasCreditedBeforeTheSignInIsOnlyConfirmed) {
  SignIn();
  TellServer(R"({"on":"process_iap","cut":"after","times":6})");
  Buy("coins_1").Forget();
  ASSERT_TRUE(Until([&] { return Shows(Localized("network_error_title")); }));

  SignIn();
  ASSERT_TRUE(Until([&] { return !Charges().at(0).isPending; }));
  Pass(1);
  EXPECT_FALSE(Find("PurchaseResultWindow"));
  EXPECT_EQ(Coins(), startCoins + 750'000);
}

// A strict house refuses a receipt that comes again at once, and says of a later one only that it is
// completed.
TEST_F(PurchaseTest, WhoseReceiptHasLostItsAnswerIsSentToLookWhatHeHas) {
  WriteContent("server/strict.json", "true");
  SignIn();
  for (bool isRefused : {true, false}) {
    TellServer(R"({"on":"process_iap","cut":"after"})");
    if (!isRefused) TellServer(R"({"on":"process_iap","cut":"before","times":5})");
    Buy("coins_1").Forget();
    if (!isRefused) {
      ASSERT_TRUE(Until([&] { return Shows(Localized("network_error_title")); }));
      Pass(5);
      Press(ok);
    }
    ASSERT_TRUE(Until([&] { return Shows(Localized("no_answer_restart")); }));
    EXPECT_FALSE(Shows(Localized("refused")));
    SignIn();
    EXPECT_TRUE(Until([&] { return !Charges().back().isPending; }));
    ExpectWhatTheServerHas();
  }
}

TEST_F(PurchaseTest, AnotherChannelIsPaidOnItsPage) {
  Json house = Json::Parse(Folder("content/server").Read("store.json").value());
  house.Set("current_pays", Json::Array({"method2"}));
  WriteContent("server/store.json", house.Write());
  SignIn();
  Await(Play(
      R"({"type":"init_purchase","current_pays":["method2","method4"],"iap_descriptions":{"method2":"Quick","method3":"No"}},
                {"type":"init_purchase","current_pays":[],"iap_descriptions":{"method2":"Quick","method3":"No"}})"));
  SellOnePack();
  Open();
  Tap("Pack/Buy");
  Press("Content/method4");
  EXPECT_FALSE(Find("Content/method1") || Find("Content/method3") || Find("method4/Words/Description"));
  EXPECT_EQ(TextOf("method2/Words/Description"), "Quick");
  ASSERT_TRUE(Until([&] { return Shows(Localized("Dialog/pay_channel_unavailable")); }));
  Press(ok);

  Press("Content/method2");
  ASSERT_TRUE(Goes("PayMethods"));
  const std::string page = Get<SimulatedUrlOpener>().opened.at(0);
  TellServer(R"({"kept":"purchases","set":{"sale_end":1}})");  // he has ordered during the sale
  EXPECT_EQ(Await(Get<IWebClient>().SendAsync({.url = page})).status, 200);
  EXPECT_EQ(Await(Get<IWebClient>().SendAsync({.url = page})).status, 404);
  Press("AssetsWindow_Purchase/Collect");
  Pass(0.1);
  EXPECT_EQ(Coins(), startCoins + 750'000);
  EXPECT_THAT(Charges(), IsEmpty());
}

TEST_F(PurchaseTest, TheWaysToPayStayUntilHeHasPaidOrClosesThem) {
  SignIn();
  Await(Play(R"({"type":"init_purchase","current_pays":["method2"]})"));
  const ProductInfo pack{.sku = "coins_1"};
  Task<bool> purchase = Get<PurchaseManager>().PurchaseAsync(pack);
  Press("PayMethods/Panel/Close");
  ASSERT_TRUE(Goes("PayMethods"));
  EXPECT_EQ(purchase.Status(), TaskStatus::Cancelled);

  purchase = Get<PurchaseManager>().PurchaseAsync(pack);
  for (const char* failure : {"UserCancelled", ""}) {
    TellPhone(fmt::format(R"({{"failure":"{}"}})", failure));
    Press("Content/Native");
    Press(ok);
    Pass(1);
    if (*failure) Press(ok);
  }
  Press("PurchaseResultWindow/Collect");
  EXPECT_TRUE(Await(purchase));
  EXPECT_FALSE(Find("PayMethods"));
}

TEST_F(PurchaseTest, WhoTapsAgainWhileHisReceiptWaitsHasPaidAllTheSame) {
  SignIn();
  Await(Play(R"({"type":"init_purchase","current_pays":["method2"]})"));
  TellServer(R"({"on":"process_iap","answer":500,"times":3})");
  const Task<bool> purchase = Get<PurchaseManager>().PurchaseAsync({.sku = "coins_1"});
  for (const char* told : {"network_error_title", "paid_not_delivered"}) {
    Press("Content/Native");
    Press(ok);
    ASSERT_TRUE(Until([&] { return Shows(Localized(told)); })) << told;
    Press(ok);
  }
  Press("PurchaseResultWindow/Collect");
  EXPECT_TRUE(Await(purchase));
  EXPECT_THAT(Charges(), SizeIs(1));
}

TEST_F(PurchaseTest, TheWindowOfAnOrderSavesItsCodeIfAllowedAndCancelsOnlyThatOrder) {
  SignIn();
  Await(Get<shell::GameObjectFactory>().CreateTaskAsync<PeiQRWindow>("store/order",
                                                                     net::SystemStatus::Type::None))
      ->Set({.id = "../users?7", .price = "$1", .qr_code = "pay:7", .coin = 12000});
  EXPECT_EQ(TextOf("Order/Coins"), "12,000");
  EXPECT_FALSE(Find("Order/Gems"));
  for (bool grants : {false, true}) {
    Do(fmt::format(R"({{"do":"phone","set":"gallery_permission","to":{}}})", grants));
    Press("Panel/Save");
    Pass(0.6);
    EXPECT_EQ(World::Get().FindByName("Saved")->Get<AlphaGroup>()->GetAlpha() > 0, grants);
    if (!grants) Press(ok);
  }

  Answer("orders/../users?7", "");  // as the server reads one segment
  Tap("Panel/Cancel");
  Press(ok);
  EXPECT_TRUE(Goes("PeiQRWindow", 5));
}

TEST_F(PurchaseTest, PrizeWheelsTurnByThemselvesAndPayAfterwards) {
  SignIn();
  Task<> show = Get<PurchaseManager>().RenderFreeWheelBonus(FromJson<WheelBonusData>(Json::Parse(
      R"({"results":[2],"reels":[["1","2","3","4","5","6","7","8"]],"reels_name":[["coin","conch"]],
          "_assets":{"assets":{"coin":3}}})")));
  ASSERT_TRUE(Comes("FreeWheelBonus"));
  Pass(2.8);
  EXPECT_TRUE(Find("FreeWheelBonus/Start") && !Find("Wheels/2"));
  for (auto [prize, hasPicture] : {std::pair("1", true), {"2", false}}) {
    const Object& cell = *Find(fmt::format(R"({{"path":"Item/Value","text":"{}"}})", prize))->Parent();
    EXPECT_EQ(cell.FindChild("Icon")->Get<Image>()->IsOn(), hasPicture) << prize;
  }
  Pass(8);
  EXPECT_NEAR(Find(R"({"text":"3"})")->Up().y, 1, 0.001);  // under the pointer
  ASSERT_TRUE(Goes("FreeWheelBonus", 0.4));
  Press("AssetsWindow_Purchase/Collect");
  Await(show);
  EXPECT_EQ(Coins(), startCoins + 3);
}

// He buys shortly before midnight, when the sale ends as well.
TEST_F(PurchaseTest, ADayThatBeginsBeforeHeHasSeenHisPurchaseStaysBegun) {
  for (const bool isAnswerLate : {false, true}) {
    SCOPED_TRACE(isAnswerLate);
    ForgetAll();
    Start();
    const auto midnight = static_cast<int64_t>(Server().Clock()) / 86'400 * 86'400 + 86'400;
    Server().SetTime(static_cast<double>(midnight - 20));
    ASSERT_TRUE(Comes("TopBar") && Goes("Transition"));
    TellServer(fmt::format(R"({{"kept":"purchases","set":{{"sale_end":{}}}}})", midnight));
    TellServer(fmt::format(R"({{"kept":"wheel","set":{{"day":{}}}}})", midnight / 86'400));
    if (isAnswerLate) Server().Add({.on = receipts, .late = 25});
    const Task<bool> purchase = Buy("daily_1", std::to_string(midnight / 86'400 - 1));
    ASSERT_TRUE(Comes("PurchaseResultWindow"));
    if (!isAnswerLate) Pass(25);
    EXPECT_GT(Now(), midnight);
    EXPECT_TRUE(CollectAll(purchase));
    Pass(1);
    EXPECT_TRUE(Find("FloatingOffer/Gift"));
    Open();
    EXPECT_EQ(TextOf("Pack/Amount"), "500,000");
  }
}

// What he had before comes behind it: by messages, also while a window is open, and with the answer to a call
// that was under way.
TEST_F(PurchaseTest, WhatIsOldTakesNothingBackThatHeHasBoughtOrCollected) {
  for (const bool isCollectedBefore : {false, true}) {
    SCOPED_TRACE(isCollectedBefore);
    ForgetAll();
    SignIn();
    TellServer(R"({"kept":"player","set":{"vip":{"vp":95,"vip_level":0,"vip_sub_level":0}}})");
    const Json old = ServerKeeps()["vip"].Copy();
    old.Set("type", "sync_self_vip_info");
    auto collect = [this] {
      Tap("FreeCoins/Chest");
      Pass(0.5);
      for (int i = 0; i < 2; ++i) Await(Play(R"({"type":"set_free_bonus","amount":1})"));
      EXPECT_NE(TextOf("Chest/Word"), "READY");
    };
    if (isCollectedBefore) collect();
    Server().Add({.on = "inventory", .late = 8});
    const Task<> asking = Get<account::CurrentUser>().Inventory.SyncItems();
    ASSERT_TRUE(Until([&] { return !Server().Received("inventory").empty(); }));
    if (!isCollectedBefore) collect();

    const Task<bool> purchase = Buy("daily_1", std::to_string(Now() / 86'400));
    ASSERT_TRUE(Comes("PurchaseResultWindow"));
    Server().Push(Json::Array({old}), "PlayerChannel", Me());
    EXPECT_TRUE(CollectAll(purchase));
    ExpectWhatTheServerHas();
    ASSERT_TRUE(asking.IsRunning());
    ASSERT_TRUE(Until([&] { return !asking.IsRunning(); }));
    EXPECT_FALSE(Find("FloatingOffer/Gift"));
    EXPECT_NE(TextOf("Chest/Word"), "READY");
    EXPECT_EQ(FreeCoins(), 60'000);
    Pass(3);
    ExpectWhatTheServerHas();
  }
}

TEST_F(PurchaseTest, AServerThatTellsWhatItSellsBehindEachAnswerIsAskedEverMoreRarely) {
  SignIn();
  const size_t before = Server().Received("inventory").size();
  size_t answered = before;
  Get<account::CurrentUser>().Inventory.AskAgain();
  for (int i = 0; i < 200; ++i) {
    Pass(0.1);
    if (std::exchange(answered, Server().Received("inventory").size()) != answered)
      Play(R"({"type":"update_purchase_data"})").Forget();
  }
  EXPECT_EQ(answered, before + 6);
}

class OrderTest : public PurchaseTest {
 protected:
  void SetUp() override {
    const Json house = Json::Parse(Folder("content/server").Read("store.json").value());
    house.Set("current_pays", Json::Array({"method2"}));
    WriteContent("server/store.json", house.Write());
  }
  void Pay(const std::string& sku) {
    const Json page = As(Me(), "POST orders", {{"product_id", sku}, {"sub_type", "method2"}})[size_t{0}];
    EXPECT_EQ(Await(Get<IWebClient>().SendAsync({.url = page["url"].Text()})).status, 200);
  }
  // The uppermost first.
  void CloseWindows() {
    for (int i = 3; i >= 0;) {
      const std::string button = fmt::format(R"({{"path":"AssetsWindow_Purchase/Collect","index":{}}})", i);
      if (!Find(button)) {
        --i;
        continue;
      }
      Press(button);
      Pass(1);
    }
  }
};

TEST_F(OrderTest, HeGetsWhatHeIsShownThoughTheSaleHasJustEnded) {
  SignIn();
  auto free = [this](const ProductInfo& pack) {
    TellServer(R"({"kept":"purchases","set":{"times":{"coins_1":4}}})");
    Get<PurchaseManager>().FreePurchase(pack);
    Press("PurchaseResultWindow/Collect");
  };
  auto order = [this](const ProductInfo& pack) {
    auto& pages = Get<SimulatedUrlOpener>().opened;
    pages.clear();
    Get<PayManager>().Order("method2", pack, {});
    ASSERT_TRUE(Until([&] { return !pages.empty(); }));
    Await(Get<IWebClient>().SendAsync({.url = pages[0]}));
    Press("AssetsWindow_Purchase/Collect");
  };
  for (auto [secondsAgo, pack, coins] :
       {std::tuple(60, "sale", 750'000), {60, "", 500'000}, {86'400, "sale", 500'000}}) {
    TellServer(fmt::format(R"({{"kept":"purchases","set":{{"sale_end":{}}}}})", Now() - secondsAgo));
    for (const auto& get : {std::function<void(const ProductInfo&)>(free), {order}}) {
      const int64_t before = Coins();
      get({.sku = "coins_1", .pack = pack});
      Pass(1);
      EXPECT_EQ(Coins() - before, coins) << secondsAgo << pack;
    }
  }
}

TEST_F(OrderTest, TheLaterOfTwoSaysHowThingsStand) {
  SignIn();
  for (const char* sku : {"coins_4", "coins_6"}) {
    Pay(sku);
    Pass(1);
  }
  CloseWindows();
  ExpectWhatTheServerHas();
  EXPECT_EQ(FreeCoins(), 80'000);
}

// He hears of it when the sale is over and he has collected his free coins.
TEST_F(OrderTest, NewsThatHasWaitedForHimBringsNothingOldBack) {
  for (auto [isSignIn, strict] : {std::pair(true, "false"), {false, "false"}, {false, "true"}}) {
    SCOPED_TRACE(fmt::format("{} {}", isSignIn, strict));
    ForgetAll();
    WriteContent("server/strict.json", strict);
    SignIn();
    Server().Add({.on = "cable", .times = 4, .answer = 500});
    BreakLine();
    Pay("coins_6");
    Tap("FreeCoins/Chest");
    Pass(4);
    TellServer(R"({"kept":"purchases","set":{"sale_end":1}})");
    ASSERT_FALSE(HasLine());
    if (isSignIn) SignIn();
    ASSERT_TRUE(Comes("AssetsWindow_Purchase/Collect"));
    CloseWindows();
    ExpectWhatTheServerHas();
    EXPECT_NE(TextOf("Chest/Word"), "READY");
    Open();
    EXPECT_EQ(TextOf("Pack/Amount"), "500,000");
  }
}

}  // namespace
}  // namespace tidewheel::store
