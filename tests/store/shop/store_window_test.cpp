#include "engine/ui/graphics/image.h"
#include "engine/ui/graphics/text.h"
#include "shell/lobby/player.h"
#include "tests/store/store.h"

namespace tidewheel::store {
namespace {

class StoreWindowTest : public StoreTest {
 protected:
  int Count(const std::string& path) {
    int count = 0;
    while (Find(fmt::format(R"({{"path":"{}","index":{}}})", path, count))) ++count;
    return count;
  }
  std::string TagPicture() { return Find("Pack/Tag")->Get<Image>()->GetSprite().name; }
  void SetVip(const std::string& members) { Await(Play(R"({"type":"sync_self_vip_info",)" + members + "}")); }
};

TEST_F(StoreWindowTest, ASaleEndsWhileTheWindowIsOpen) {
  SignIn();
  SellOnePack(R"("sales":"+50%")");
  Await(Play(
      R"({"type":"sync_server_time","time":1000},{"type":"update_purchase_data","shop_end_time":1002,"sale":"50%"})"));
  Open();
  EXPECT_EQ(TextOf("Sign/Title"), "Up to 50% more!");
  EXPECT_EQ(TextOf("Panel/Sale/TimeLeft"), "00:00:02");
  EXPECT_EQ(TagPicture(), "promotion");
  EXPECT_EQ(TextOf("Pack/Tag/Text"), "+50%");
  EXPECT_TRUE(Find("Store/Deal") && !Find("Store/Word"));
  TapText("Gems");
  EXPECT_EQ(Count("Pack/Tag"), 6);

  Pass(1.6);
  EXPECT_EQ(TextOf("Sign/Title"), "Store");
  EXPECT_FALSE(Find("Sale/TimeLeft") || Find("Store/Deal"));
  EXPECT_EQ(Count("Pack/Tag"), 2);  // their own
  TapText("Coins");
  EXPECT_FALSE(Find("Pack/Tag"));
}

TEST_F(StoreWindowTest, APackIsFreeAfterFourPurchases) {
  SignIn();
  Open();
  for (auto [times, marks, isFree] : {std::tuple(3, 3, false), {9, 4, true}, {4, 4, true}}) {
    SellOnePack(fmt::format(R"("times":{},"vip":"{}")", times, isFree ? "" : "+10"));
    EXPECT_EQ(Find("Pack/Points") != nullptr, !isFree);
    int shown = 0;
    for (int i = 1; i <= 4; ++i) shown += Count(fmt::format("Marks/{}/On", i));
    EXPECT_EQ(shown, marks);
    EXPECT_EQ(std::pair(Count("Pack/Buy"), Count("Pack/Free")), std::pair(int{!isFree}, int{isFree}));
  }
  EXPECT_EQ(TextOf("Pack/Before"), "");
  TellServer(R"({"on":"free","answer":503})");
  Press("Pack/Free");
  Pass(3);
  EXPECT_THAT(
      Calls("iap_purchases/free"),
      ElementsAre(R"(POST iap_purchases/free {"product_id":"coins_1","purchase_info":"","pack":"small"})"));
}

TEST_F(StoreWindowTest, AFreePackWhoseAnswerIsLostIsNoLongerOffered) {
  SignIn();
  Server().Script(Json::Parse(R"({"kept":"purchases","set":{"times":{"coins_1":4}}})"));
  SignIn();
  Open();
  Server().Add({.on = "free", .cut = server::Cut::after});
  Press("Pack/Free");
  Press(ok);
  Pass(1);
  EXPECT_EQ(Count("Pack/Free"), 0);
  ExpectWhatTheServerHas();
}

TEST_F(StoreWindowTest, OpensStandingOnTheTabThatIsAskedFor) {
  std::swap(width, height);
  SignIn();
  Open(StoreProductType::Item);
  EXPECT_TRUE(Find("StoreWindow_V"));
  EXPECT_EQ(std::pair(Count("Tabs/Tab"), Count("Bundle")), std::pair(4, 4));
  Tap("StoreWindow_V/Panel/Close");

  Await(Play(R"({"type":"init_purchase","open_subscription":false})"));
  Open(StoreProductType::Subscription);
  EXPECT_EQ(std::pair(Count("Tabs/Tab"), Count("Pack")), std::pair(3, 6));
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

TEST_F(StoreWindowTest, TurnsWithTheScreenButNeverCoversWhatLiesOverIt) {
  auto turn = [this](const char* way) {
    Do(fmt::format(R"({{"do":"phone","set":"screen","to":"{}"}})", way));
    Pass(1);
  };
  auto windows = [this] { return std::pair(Count("StoreWindow"), Count("StoreWindow_V")); };
  SignIn();
  Open();
  TapText("Bundles");
  turn("standing");
  EXPECT_EQ(windows(), std::pair(0, 1));
  EXPECT_EQ(Count("Bundle"), 4);

  Press("Vip/Info");
  ASSERT_TRUE(Comes("VipTableWindow"));
  turn("lying");
  EXPECT_EQ(windows(), std::pair(0, 1));
  Tap("VipTableWindow/Panel/Close");
  Pass(1);
  EXPECT_EQ(windows(), std::pair(1, 0));

  Tap("StoreWindow/Panel/Close");
  turn("standing");
  EXPECT_EQ(windows(), std::pair(0, 0));
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

TEST_F(StoreWindowTest, ASubscriptionIsBoughtAndChanged) {
  SignIn();
  Open(StoreProductType::Subscription);
  EXPECT_EQ(TextOf("Periods/1/Label"), "US$2.99/week");
  EXPECT_FALSE(Find("Expiry"));
  for (const char* period : {"Periods/1", "Periods/1"}) {
    Press(period);
    Press("PurchaseResultWindow/Collect");
  }
  Pass(0.1);
  EXPECT_EQ(std::pair(Charges().at(0).replaces, Charges().at(1).replaces),
            std::pair(std::string(), std::string("captain_week")));
  EXPECT_EQ(Server().Received(receipts)[1].fields["purchase_info"], "") << "only packs have a record";
  EXPECT_THAT(TextOf("Expiry"), testing::MatchesRegex("Active until 2[0-9]{3}-[0-9]{2}-[0-9]{2}\\."));
  EXPECT_TRUE(Get<shell::ISubscriptions>().IsSubscriberObservable().First().Value());

  // More periods than buttons, texts or points.
  Await(Play(
      R"({"type":"update_purchase_data","subscription_cards":[{"tags":["period_week"],"real_vips":[10,30],
     "product_infos":[{"price":"1"},{"price":"2"},{"price":"3"},{"price":"4"}]}]})"));
  EXPECT_EQ(TextOf("Periods/1/Label") + TextOf("Periods/2/Points/Amount") + TextOf("Periods/3/Label"),
            "1/week+303");
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

TEST_F(StoreWindowTest, ASubscriptionBringsItsGemsOnceADayWithACalendar) {
  // Gives the calendar of the package that waits then.
  auto arriveOn = [&](int dayOfMarch) {
    Start();
    Server().SetTime(1'898'553'600 + (dayOfMarch - 0.5) * 86'400);  // of 2030
    EXPECT_TRUE(Comes("TopBar") && Goes("Transition"));
    const Json waiting = Do(R"({"do":"server","kept":"packages"})")["kept"]["waiting"];
    return waiting.Size() == 0 ? "" : waiting[size_t{0}]["metadata"].Write();
  };
  EXPECT_EQ(arriveOn(2), "");
  Open(StoreProductType::Subscription);
  Press("Periods/1");
  Press("PurchaseResultWindow/Collect");
  EXPECT_NE(arriveOn(2), "");
  Press("TransferReceiveWindow/Collect");
  ASSERT_TRUE(Goes("TransferReceiveWindow"));
  EXPECT_EQ(arriveOn(2), "");
  EXPECT_THAT(arriveOn(4), testing::HasSubstr(R"("month":3,"content":[-1,1,0,2,2,2,2,2,2,-1,)"));
}

TEST_F(StoreWindowTest, ShowsTheWayToTheNextVipGradeAndTheTableOfAll) {
  SignIn();
  Open();
  SetVip(R"("vp":600,"vp_next":750,"vip_level":2,"next_vip_level":2,"next_vip_sub_level":1)");
  EXPECT_EQ(TextOf("Current/Name") + ", " + TextOf("Next/Name") + ", " + TextOf("Progress/Text"),
            "Silver I, Silver II, 600/750");

  for (auto [level, stepsBelow] : {std::pair(2, true), {9, false}}) {
    SetVip(fmt::format(R"("vip_level":{},"vip_sub_level":1)", level));
    Press("Vip/Info");
    Press("Panel/Details");
    const float row = Find(fmt::format("Rows/{}", level))->Position().y;
    EXPECT_EQ(Find("Rows/Marker")->Position().y, row);
    EXPECT_EQ(Find("Rows/More")->Position().y < row, stepsBelow);
    EXPECT_EQ(TextOf("Steps/1/Name"), level == 2 ? "Silver II" : "Diamond Crown II");
    EXPECT_NE(Find("Steps/1/Gift")->Get<Text>()->GetColor(), Find("Steps/0/Gift")->Get<Text>()->GetColor());
    Tap("VipTableWindow/Panel/Close");
  }
  SetVip(R"("vp":7,"vip_level":9,"vip_sub_level":1,"next_vip_level":9,"next_vip_sub_level":1)");
  EXPECT_EQ(TextOf("Next/Name") + ", " + TextOf("Progress/Text"), "Top level, 7/7");
  SetVip(R"("vip_level":12)");
  Press("Vip/Info");
  ASSERT_TRUE(Comes("Rows/9"));
  Pass(0.1);
  EXPECT_FALSE(Find("Rows/Marker") || Find("Panel/Details"));
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

TEST_F(StoreWindowTest, TheInventoryFollowsWhatHeOwns) {
  SignIn();
  Tap("Inventory");
  ASSERT_TRUE(Comes("Cell"));
  auto& inventory = Get<account::InventoryDataSource>();
  inventory.GainAsync({{"key", 1200}}).Forget();
  Press(R"({"path":"Cell/Amount","text":"1,200"})");
  inventory.GainAsync({{"key", 1}}).Forget();
  EXPECT_EQ(TextOf("Detail/Amount"), "1,201");
  EXPECT_EQ(Count("Cell/Frame"), 1);
  Await(Play(R"({"type":"sync_inventory_data","items":[{"name":"conch","amount":1}]})"));
  EXPECT_FALSE(Find("Detail/Icon")->Get<Image>()->IsOn()) << "there is no picture of it";
  Await(Play(R"({"type":"sync_inventory_data","items":[]})"));
  EXPECT_TRUE(Find("Content/Empty") && !Find("Detail") && !Find("Cell"));

  Answer("inventory", "", 500);
  Task<> sync = inventory.SyncItems();
  Pass(4.5);
  EXPECT_TRUE(sync.IsRunning());
  Pass(1);
  EXPECT_EQ(TextOf("Detail/Name") + TextOf("Detail/Amount"), "Tickets3");
}

}  // namespace
}  // namespace tidewheel::store
