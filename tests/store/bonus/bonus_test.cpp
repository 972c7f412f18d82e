#include "engine/controls/button.h"
#include "engine/ui/graphics/raw_image.h"
#include "shell/bridges/qr/qr_code.h"
#include "store/bonus/daily_wheel_bonus_data.h"
#include "tests/store/with_money.h"

namespace tidewheel::store {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

class BonusTest : public WithMoneyTest {
 protected:
  // He signs in again after so many days; the wheel lies over the lobby.
  void ComeBack(int days) {
    const Json wheel = ServerKeeps("wheel");
    Server().Script(
        Json::Object({{"kept", "wheel"}, {"set", Json::Object({{"day", wheel["day"].Integer() - days}})}}));
    SignIn();
    ASSERT_TRUE(Comes("DailyWheelBonus", 2));
  }
  static std::string Wheel(std::string_view members) {
    return fmt::format(
        R"({{"type":"render_wheel_game","first_reel":[500,1],"second_reel":[1,300],"third_reel":[1,1,2],
        "days_mul":["a","b","c","d","e","f","x7"],"vip_mul":["1","2","3","4","5","6","7","8","9","10"],"coin":9999,
        "purchase_play_again":{{"sku":"wheel_again","multiple":10}},{}}})",
        members);
  }
  Task<> PlayWheel(std::string_view members) {
    return Play(Wheel(members) + R"(,{"type":"change_balance","gem":1})");
  }
};

TEST_F(BonusTest, TheWheelsStopWhereTheServerSaysAndTheOfferGoesByItself) {
  Begin({});
  Task<> list = PlayWheel(R"("results":[0,1,2],"days":9,"enable_purchase":true)");
  ASSERT_TRUE(Comes("DailyWheelBonus"));
  EXPECT_FLOAT_EQ(Find("Streak/Today")->LocalPosition().x, 436.2f);
  EXPECT_EQ(Find("Streak/Track/Bar")->Get<Image>()->GetFillAmount(), 1);
  EXPECT_FALSE(Find("Mask2") || Find("Mask3"));
  Tap("Pulse/Spin");
  Pass(8.2);
  EXPECT_FALSE(Find("Results/Collect"));
  ASSERT_TRUE(Comes("Results/Collect", 0.45));
  EXPECT_EQ(TextOf("Bonus/Value") + " " + TextOf("Days/Value") + " " + TextOf("Total/Amount"),
            "1,600 x7 9,999");
  for (auto [text, mark] : {std::pair{"500", "Won1"}, {"300", "Won2"}, {"×2", "Won3"}}) {
    const Vector3 apart = Find(fmt::format(R"({{"text":"{}"}})", text))->Position() - Find(mark)->Position();
    EXPECT_LT(std::hypot(apart.x, apart.y), 0.05) << text;
  }

  Answer("get_wheel_bonus", "", 500);
  Tap("Results/Collect");
  ASSERT_TRUE(Comes("Buttons/Ok"));
  Tap("Buttons/Ok");
  Pass(1);
  Tap("Results/Collect");
  ASSERT_TRUE(Comes("DailyWheelBonusPurchase"));
  Pass(118);
  EXPECT_TRUE(list.IsRunning());
  EXPECT_TRUE(Goes("DailyWheelBonusPurchase", 3.1));
  Await(list);
  EXPECT_EQ(Money(), "0 0 0 0") << "the server has told him since that he has no gem";
}

TEST_F(BonusTest, FromHisSecondDayOnHeIsPaidOnceThoughTheAnswerIsLost) {
  Begin({});
  SignIn();
  EXPECT_FALSE(Find("DailyWheelBonus"));
  for (auto [isStrict, repeat] : {std::pair(false, 0), {true, 0}, {true, 200}, {true, 422}}) {
    SCOPED_TRACE(repeat);
    WriteContent("server/strict.json", isStrict ? "true" : "false");
    ComeBack(1);
    const std::string before = Money();
    Server().Add({.on = "get_wheel_bonus", .cut = server::Cut::after});
    if (repeat) Answer("get_wheel_bonus", "", repeat);
    Tap("Daily/Collect");
    ASSERT_TRUE(Comes("DailyWheelBonusPurchase"));
    EXPECT_FALSE(Find("DialogWindow"));
    EXPECT_THAT(Calls("get_wheel_bonus"), SizeIs(2));
    EXPECT_NE(Money(), before);
    EXPECT_EQ(Money(), ServersMoney());
    SignIn();
    EXPECT_FALSE(Find("DailyWheelBonus"));
  }
}

TEST_F(BonusTest, AWheelThatIsNotPaidStaysUntilHeGivesItUpAndComesBackAtTheNextStart) {
  Begin({});
  ComeBack(1);
  EXPECT_FALSE(Find("DailyWheelBonus/Panel/Close"));
  for (int status : {500, 422}) {
    EXPECT_FALSE(Find("DailyWheelBonus/Panel/Close"));
    Answer("get_wheel_bonus", "", status);
    Tap("Daily/Collect");
    ASSERT_TRUE(Comes("Buttons/Ok"));
    Tap("Buttons/Ok");
    Pass(1);
  }
  for (const char* answer : {"Buttons/Cancel", "Buttons/Ok"}) {
    ASSERT_TRUE(Find("DailyWheelBonus"));
    Tap("DailyWheelBonus/Panel/Close");
    Pass(1);
    EXPECT_TRUE(Shows("Still waiting"));
    Tap(answer);
    Pass(1);
  }
  EXPECT_FALSE(Find("DailyWheelBonus") || Find("DailyWheelBonusPurchase"));
  SignIn();
  ASSERT_TRUE(Comes("DailyWheelBonus", 2));
  Tap("Daily/Collect");
  ASSERT_TRUE(Comes("DailyWheelBonusPurchase"));
  EXPECT_NE(Money(), "0 0 0 0");
  EXPECT_EQ(Money(), ServersMoney());
}

TEST_F(BonusTest, TheOfferClosesDuringItsPurchaseWhichGoesOn) {
  Begin({});
  ComeBack(1);
  Tap("Daily/Collect");
  ASSERT_TRUE(Comes("DailyWheelBonusPurchase"));
  Do(R"({"do":"phone","set":"store","to":{"seconds":20}})");
  Tap("Panel/Buy");
  Pass(1);
  Tap("Buttons/Ok");
  Pass(1);
  Find("Panel/Buy")->Get<Button>()->Clicked().Raise();
  Pass(1);
  EXPECT_FALSE(Find("Buttons/Ok")) << "no second purchase";
  Find("DailyWheelBonusPurchase/Panel/Close")->Get<Button>()->Clicked().Raise();
  EXPECT_TRUE(Goes("DailyWheelBonusPurchase", 0.1));

  ASSERT_TRUE(Comes("DailyWheelBonus"));
  Pass(1);
  Tap("Pulse/Spin");
  ASSERT_TRUE(Comes("Results/Collect"));
  EXPECT_EQ(TextOf("Bought/Value"), "×10");
  Tap("Results/Collect");
  Pass(3);
  EXPECT_FALSE(Find("DailyWheelBonusPurchase"));
  EXPECT_EQ(Money(), ServersMoney());
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

TEST_F(BonusTest, AfterALookAtTheWaysToPayTheOfferCanStillBeBought) {
  Begin({});
  ComeBack(1);
  Await(Play(R"({"type":"init_purchase","current_pays":["method2"]})"));
  Tap("Daily/Collect");
  ASSERT_TRUE(Comes("DailyWheelBonusPurchase"));
  for (int look = 0; look < 2; ++look) {
    Pass(0.5);
    Tap("DailyWheelBonusPurchase/Panel/Buy");
    ASSERT_TRUE(Comes("PayMethods"));
    Pass(0.5);
    Tap("PayMethods/Panel/Close");
    ASSERT_TRUE(Goes("PayMethods"));
  }
}

// Some servers offer it there again.
TEST_F(BonusTest, AWheelThatFindsHimInAGameWaitsForHisWayBack) {
  SignIn();
  for (bool isOfferedAgain : {false, true}) {
    SCOPED_TRACE(isOfferedAgain);
    Enter("lucky_harbor");
    Await(PlayWheel(R"("results":[0])"));
    EXPECT_FALSE(Comes("DailyWheelBonus", 1));
    if (isOfferedAgain) {
      const Json owed = Json::Array({Json::Parse(Wheel(R"("results":[0])"))});
      Server().Script(Json::Object({{"kept", "wheel"}, {"set", Json::Object({{"owed", owed}})}}));
    }
    Tap("Top/Leave");
    ASSERT_TRUE(Comes("DailyWheelBonus"));
    Pass(2);
    Find("DailyWheelBonus")->DestroyNow();
    EXPECT_FALSE(Comes("DailyWheelBonus", 2));
  }
}

TEST_F(BonusTest, AWheelThatCannotBeShownIsPaidAllTheSame) {
  Begin({});
  for (const char* members : {R"("results":[2])", R"("results":[0,-1])", R"("results":[])",
                              R"("results":[0,0,0,0])", R"("results":[0],"days":-1)"}) {
    Answer("get_wheel_bonus", R"({"type":"change_balance","coin":1})");
    Await(PlayWheel(members));
    EXPECT_THAT(TakeErrors(), SizeIs(1)) << members;
  }
  EXPECT_EQ(Money(), "5 5 0 0");
}

TEST_F(BonusTest, NoReplayIsOfferedWithoutItsProduct) {
  Begin({});
  Task<> list = Play(R"({"type":"render_wheel_game","results":[0],"first_reel":[5],"enable_purchase":true,
      "days_mul":["","","","","","",""],"vip_mul":["","","","","","","","","",""]})");
  Pass(1);
  Tap("Daily/Collect");
  EXPECT_TRUE(Until([&] { return !list.IsRunning(); }, 3));
}

TEST_F(BonusTest, CodesAreShownTypedAndScanned) {
  Begin({});
  Tap("codes/Codes");
  Pass(1);
  EXPECT_EQ(TextOf("Card/Text"), "MARINA");
  EXPECT_EQ(shell::DecodeQrCode(Find("Card/Code")->Get<RawImage>()->GetTexture()->Read()),
            "https://tidewheel.example/redeem?code=MARINA");
  Tap("Panel/Enter");
  Pass(1);

  Tap("Panel/Receive");
  for (const char* seen : {"FOX7", "https://example.org/?a=b&code=FOX7"}) {
    ASSERT_TRUE(Comes("Buttons/Ok", 3));
    EXPECT_THAT(Calls("redemptions"), SizeIs(1)) << "only the question of the entrance";
    Tap("Buttons/Ok");
    Do(fmt::format(R"({{"do":"phone","set":"camera","to":{{"code":"{}"}}}})", seen));
    Tap("Panel/Scan");
    Pass(3);
  }
  EXPECT_EQ(Calls("redemptions").back(), R"(POST redemptions {"code":"FOX7"})");
}

TEST_F(BonusTest, HisCodeIsAskedForAgainWhereItHasNotCome) {
  Start();
  Server().Add({.on = "redemptions", .answer = 500});
  Press("codes/Codes");
  EXPECT_TRUE(Comes("Card/Code", 3));
}

TEST_F(BonusTest, PlayersRedeemEachOthersCodesButNotTheirOwn) {
  Begin({});
  const auto other = Server().Admit("another device");
  auto redeem = [&](server::PlayerId player) {
    return Server()
        .Ask(player, "POST redemptions", Json::Parse(R"({"code":" Marina"})"))["events"][size_t{0}]["msg"]
        .Text();
  };
  EXPECT_EQ(redeem(1001), "Dialog/invalid_qr_code");
  EXPECT_EQ(redeem(other), "");
  EXPECT_EQ(redeem(other), "invite_code_used");
  const Json typed = Server().Ask(Server().Admit("a third device"), "PUT get_invite_reward",
                                  Json::Parse(R"({"invite_code":"Marina"})"));
  EXPECT_EQ(typed["events"][size_t{0}]["type"], "change_assets") << "in the settings, too";
  SignIn();
  Tap("codes/Codes");
  Pass(1);
  EXPECT_EQ(TextOf("People/Count"), "2");
}

}  // namespace
}  // namespace tidewheel::store
