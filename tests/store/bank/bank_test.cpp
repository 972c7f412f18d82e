#include "account/store_windows.h"
#include "engine/platform/folder.h"
#include "server/server.h"
#include "store/bank/bet_type_renderer_changer.h"
#include "store/bank/box_chip.h"
#include "tests/spoiled_answers.h"
#include "tests/store/with_money.h"

namespace tidewheel::store {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

class BankTest : public WithMoneyTest {
 protected:
  void Open(std::string_view entrance = "bank/Bank") {
    Tap(entrance);
    ASSERT_TRUE(Comes("BankWindow"));
    Pass(0.5);
  }
  void Withdraw(int boxes) {
    for (int i = 0; i < boxes; ++i) Tap("Spinner/More");
    Tap("Input/Draw");
  }
  std::string Bonus(int box) { return TextOf(fmt::format("Box{}/Look/Bonus", box)); }
};

constexpr const char* twoBoxes =
    R"({"type":"bank_withdraw_box_ok","bonus_result":[5,10,20,5,50,10],"result_index":[4,0]})";

TEST_F(BankTest, TheBoxesThatHeTapsShowWhatTheServerHasDecided) {
  Begin({.coin = 1000, .box = 3});
  Open();
  Tap("Input/Draw");
  EXPECT_TRUE(Shows("Choose how many boxes to open."));
  Tap("Buttons/Ok");
  Pass(1);
  Answer("withdraw_box", twoBoxes);
  Withdraw(2);
  ASSERT_TRUE(Comes("SkipDoor"));
  EXPECT_THAT(Calls("withdraw_box"), ElementsAre(R"(POST bank/withdraw_box {"box_num":"2"})"));
  Pass(9);
  EXPECT_FALSE(Find("Game"));
  ASSERT_TRUE(Comes("Game", 0.6));

  Tap("Box3");
  Tap("Box5");  // too early
  Pass(3.6);
  EXPECT_EQ(Money(), "1000 0 3 0") << "only after the last";
  EXPECT_EQ(TextOf("Picks/Left"), "1");
  Tap("Box1");
  ASSERT_TRUE(Comes("Game/Collect", 4));
  EXPECT_EQ(Bonus(3) + Bonus(1), "×50×5");
  EXPECT_THAT((std::vector{Bonus(0), Bonus(2), Bonus(4), Bonus(5)}),
              testing::UnorderedElementsAre("×10", "×20", "×5", "×10"));
  Tap("Game/Collect");
  Pass(1);
  EXPECT_EQ(Money(), "200000000001000 55 1 0");

  Open();
  EXPECT_EQ(TextOf("BankWindow/Hint"), "You have enough coins. Come back when you run low.");
  EXPECT_FALSE(Find("Input"));
  Pass(6.5);
  EXPECT_FALSE(Find("Records"));
  ASSERT_TRUE(Comes("Records", 0.7));
  Tap("Front/Close");
  EXPECT_TRUE(Goes("BankWindow", 1));
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

TEST_F(BankTest, AWinIsPaidOnceWhateverBecomesOfTheWindow) {
  Begin({.coin = 1000, .box = 9});
  Open();
  Withdraw(5);  // three at most
  ASSERT_TRUE(Comes("SkipDoor"));
  Tap("SkipDoor");
  ASSERT_TRUE(Comes("Game", 0.1));
  Tap("Box0");
  Play(R"({"type":"load_scene","scene":"Lobby"})").Forget();
  ASSERT_TRUE(Goes("BankWindow"));
  Pass(10);
  EXPECT_THAT(Money(), testing::MatchesRegex("300000000001000 [0-9]+ 6 0"));
  EXPECT_EQ(Money(), ServersMoney());

  Await(Play(R"({"type":"sync_balance","box":2})"));
  for (int i = 0; i < 2; ++i) Await(Play(twoBoxes));  // by an answer, and by the line
  EXPECT_EQ(Money(), "200000000000000 55 0 0") << "without a window";
}

TEST_F(BankTest, AResultThatDoesNotFitIsPaidWithoutItsShow) {
  Begin({.box = 3});
  const std::pair<const char*, const char*> cases[] = {
      {R"("bonus_result":[1,2,3,4,5,6],"result_index":[1,6])", "200000000000000 2 1 0"},
      {R"("bonus_result":[7,8],"result_index":[1])", "100000000000000 8 2 0"},
      {R"("bonus_result":[1,2,3,4,5,6])", "0 0 3 0"},
  };
  for (auto [result, money] : cases) {
    Await(Play(R"({"type":"sync_balance","box":3})"));
    Open();
    Await(Play(fmt::format(R"({{"type":"bank_withdraw_box_ok",{}}})", result)));
    EXPECT_TRUE(Goes("BankWindow", 0.1));
    EXPECT_EQ(Money(), money);
    EXPECT_THAT(TakeErrors(), SizeIs(1));
  }
}

TEST_F(BankTest, ASecondWindowTakesThePlaceOfTheFirst) {
  Begin({.box = 3});
  Open();
  const Ref<Object> first = Find("BankWindow");
  Get<account::IStoreWindows>().OpenBank();
  Pass(1);
  ASSERT_FALSE(first) << "it could still withdraw, but would show nothing";
  Withdraw(1);
  EXPECT_TRUE(Comes("SkipDoor", 2));
}

TEST_F(BankTest, TheWindowHeedsABalanceThatComesWhileItIsOpen) {
  Begin({});
  Open();
  Await(Play(R"({"type":"sync_balance","box":3})"));
  Tap("SkipEntering");
  Pass(8);
  EXPECT_FALSE(Find("BankWindow/Hint") || Find("Front/Close"));
  Answer("withdraw_box", twoBoxes);
  Withdraw(2);
  ASSERT_TRUE(Comes("SkipDoor", 2));
  Tap("SkipDoor");

  Await(Play(R"({"type":"sync_balance","coin":200000000000000,"gem":55,"box":1})"));
  for (const char* box : {"Box0", "Box1"}) {
    Tap(box);
    Pass(4);
  }
  EXPECT_EQ(TextOf("Purse/Gems/Amount") + " " + TextOf("Purse/Boxes/Amount"), "55 1");
  EXPECT_EQ(Money(), "200000000000000 55 1 0");
}

TEST_F(BankTest, AWithdrawalWhoseAnswerIsLostIsNotRepeated) {
  Begin({.box = 3});
  Open();
  Server().Script(Json::Parse(R"({"on":"withdraw_box","cut":"after"})"));
  Withdraw(1);
  Pass(10);
  EXPECT_THAT(Calls("withdraw_box"), SizeIs(1));
}

TEST_F(BankTest, TheBlastMachineHoldsUpTheEventsBehindIt) {
  Begin({.coin = 888'888'888'888'000});
  for (const bool skips : {false, true}) {
    Await(Play(R"({"type":"sync_balance","coin":888888888888000})"));
    Task<> list = Play(R"({"type":"change_balance","coin":888},{"type":"change_balance","gem":1})");
    ASSERT_TRUE(Comes("BlastMachine"));
    const double began = Time::Real();
    Pass(1);
    EXPECT_EQ(TextOf("BlastMachine/Coins/Amount"), "888,888,888,888,000");
    skips ? Tap("BlastMachine/Skip") : Pass(5.1);
    EXPECT_EQ(TextOf("BlastMachine/Coins/Amount"), "88,888,888,888,888");
    EXPECT_EQ(TextOf("BlastMachine/Boxes/Amount"), "10");
    EXPECT_EQ(Money(), "888888888888000 0 0 0");
    Await(list);
    EXPECT_NEAR(Time::Real() - began, skips ? 5 : 17, 0.25);
    EXPECT_EQ(Money(), "88888888888888 1 10 0");
  }
}

TEST_F(BankTest, WhatChangesDuringABlastIsReckonedFromTheCoinsAfterIt) {
  Begin({.coin = 888'888'888'888'000});
  Server().Ask(1001, "POST redemptions", Json::Parse(R"({"code":"FOX7"})"));
  EXPECT_EQ(ServersMoney(), "88888888888888 5 10 0");

  const std::pair<const char*, const char*> meanwhile[] = {
      {R"({"type":"change_balance","coin":5000},{"type":"change_balance","coin":-1000})",
       "88888888892888 0 10 0"},
      {R"({"type":"sync_balance","coin":7,"box":10},{"type":"change_balance","coin":1})", "8 0 10 0"},
  };
  for (auto [events, money] : meanwhile) {
    Await(Play(R"({"type":"sync_balance","coin":888888888888000})"));
    Task<> blast = Play(R"({"type":"change_balance","coin":888})");
    Pass(3);
    EXPECT_FALSE(Play(events).IsRunning()) << "no second blast";
    Await(blast);
    EXPECT_EQ(Money(), money);
  }
}

TEST_F(BankTest, InAGameForChipsAShowerIsOfChips) {
  Json game = Json::Parse(*Folder("content").Read("server/games/lucky_harbor.json"));
  game["info"].Set("bet_type", "chip");
  WriteContent("server/games/lucky_harbor.json", game.Write());
  WriteContent("shower.template.json", R"({"template":"store/bank/bet_shower","children":[
      {"name":"Even","Particles":{"startSize":20}}],"store.BetTypeRendererChanger":{"particles":[".","Even"]}})");
  Begin({.chip = 1'000'000});
  Enter("lucky_harbor");
  Ref<Object> shower =
      Await(Get<shell::GameObjectFactory>().CreateTaskAsync("shower", net::SystemStatus::Type::None));
  Pass(0.1);
  EXPECT_EQ(shower->Get<Particles>()->GetStartSize(), (ParticleRange{48, 84}));
  EXPECT_EQ(Find("Even")->Get<Particles>()->GetStartSize(), ParticleRange{48});
}

TEST(BoxChipOffer, StaysWithinItsBounds) {
  const struct {
    int64_t boxes, chips;
    int place;
    int64_t given, rate = 1000;
  } cases[] = {
      {50, 20'000, 101, 0},
      {50, 20'000, 150, 20},
      {500, 20'000, 200, 80},
      {50, 100'001, 200, 0},
      {5, 3500, 200, 0},
      {5, 3500, 0, -3},
      {5, 3500, 67, 0},
      {5, 3500, 66, -1},
      {5, 1000, 0, 0},
      {50, 20'000, 0, 0, 0},
      {0, INT64_MAX, 50, -INT64_MAX / 2000},
  };
  for (auto& c : cases) {
    EXPECT_EQ((BoxChipOffer{.rate = c.rate, .boxes = c.boxes, .chips = c.chips}.BoxesAt(c.place)), c.given)
        << c.boxes << " boxes, " << c.chips << " chips, at " << c.place;
  }
  EXPECT_FALSE((BoxChipOffer{.boxes = 10, .chips = 999}.HasAnything()));
}

TEST_F(BankTest, AnExchangeThatIsRefusedComesBack) {
  Begin({.box = 50, .chip = 20'000});
  auto exchange = [&](float place) {
    Find("Panel/Slider")->Get<Slider>()->SetValue(place);
    const std::string shown = TextOf("Panel/Boxes/Amount") + " " + TextOf("Panel/Chips/Amount");
    Tap("Panel/Exchange");
    Pass(1);
    return shown;
  };
  Get<account::IStoreWindows>().OpenBoxChip();
  Pass(1);
  EXPECT_EQ(exchange(101), "50 20,000");
  Answer("exchange_chip", "", 422);
  EXPECT_EQ(exchange(150), "30 40,000");
  EXPECT_THAT(Calls("exchange_chip"), ElementsAre(testing::HasSubstr(R"("num":"20")")));
  EXPECT_EQ(Money(), "0 0 50 20000");
  Tap("Buttons/Ok");
  Pass(0.5);

  exchange(150);
  EXPECT_FALSE(Find("BoxChipWindow"));
  EXPECT_EQ(Money(), "0 0 30 40000");
  Tap("Buttons/Ok");
  Get<account::IStoreWindows>().OpenBoxChip();
  Pass(1);
  EXPECT_EQ(exchange(50), "50 20,000");
  EXPECT_EQ(Money(), "0 0 50 20000");
  EXPECT_EQ(ServersMoney(), Money());
}

TEST_F(BankTest, TheChipsThatANewcomerIsGivenBuyNoBoxes) {
  Begin({.chip = 20'000});
  Get<BoxChipManager>().ChangeChipToBox(20'000, {});
  Pass(1);
  EXPECT_TRUE(Shows("You need a box of your own before you can turn chips into boxes."));
  EXPECT_EQ(Money(), "0 0 0 20000");
  EXPECT_EQ(ServersMoney(), Money());
  EXPECT_EQ(As(7, "GET users/1001")[size_t{0}]["chip"], Json(0)) << "nor do they make him rich";
}

TEST_F(SpoiledAnswersTest, OfAWithdrawal) {
  Try({.path = "withdraw_box",
       .act =
           [this] {
             Server().Script(
                 Json::Parse(R"({"kept":"player","set":{"balance":{"coin":9,"gem":0,"box":3,"chip":0}}})"));
             Await(Play(R"({"type":"sync_balance","coin":9,"box":3})"));
             for (const char* button : {"bank/Bank", "Spinner/More", "Input/Draw"}) {
               Tap(button);
               Pass(1);
             }
             if (!Find("SkipDoor")) return;
             Tap("SkipDoor");
             Tap("Box0");
             Pass(4);
           },
       .needsSignIn = true});
}

}  // namespace
}  // namespace tidewheel::store
