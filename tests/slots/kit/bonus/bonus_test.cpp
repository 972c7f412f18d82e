/*
 * Plays the kit's bonus games inside a whole running game and compares what shows, when it shows
 * and what is paid. SitDown rewrites the content of the lucky_harbor machine and enters it, so it
 * must run before a test looks for a bonus in the scene. Events then arrive as JSON, through Play
 * or through Pick, which first makes the coin game the handler of "bonus_game". The tests tap, let
 * time pass and read texts, angles and logged errors.
 */
#include <fmt/core.h>

#include <fstream>
#include <sstream>

#include "account/current_user.h"
#include "server/server.h"
#include "slots/kit/bonus/rewards_wheel.h"
#include "slots/kit/bonus/three_wheels.h"
#include "slots/kit/bonus/treasure_bonus_game.h"
#include "tests/whole_game.h"

namespace tidewheel::legacy {
namespace {

Json ReadContent(const std::string& file) {
  return Json::Parse((std::ostringstream() << std::ifstream("content/" + file).rdbuf()).str());
}

// The first machine, with the other bonuses of the kit in its scene.
class BonusTest : public WholeGameTest {
 protected:
  // The files are rewritten before SignIn and Enter, so that the machine that opens is made from
  // them. The closing TakeErrors drops what entering has logged, so that later checks see just
  // their own errors.
  void SitDown(double chanceOfWheels = 0) {
    Json scene = ReadContent("games/lucky_harbor/main.scene.json");
    for (const char* each : {"slots/kit/coin_pick", "slots/kit/preset_wheel"}) {
      scene["children"].Append(Json::Object({{"template", each}}));
    }
    WriteContent("games/lucky_harbor/main.scene.json", scene.Write());
    Json game = ReadContent("server/games/lucky_harbor.json");
    game["machine"]["wheels"].Set("chance", chanceOfWheels);
    game["machine"].Set("offers", Json::Object());
    game["machine"].Set("free_spins", Json::Array({0}));
    WriteContent("server/games/lucky_harbor.json", game.Write());
    SignIn();
    Enter("lucky_harbor");
    TakeErrors();
  }
  // As a title's own handler.
  Task<> Pick(const std::string& members, const std::string& nextEvent = "") {
    // Both strings are pasted into the event list as they are: members must be empty or begin with
    // a comma, and so must nextEvent, which follows the closed object.
    Ref<TreasureBonusGame> pick = Find("CoinPick")->Get<TreasureBonusGame>();
    Get<net::EventHandleMethodMap>().Register(
        "bonus_game", {*pick, [pick](const Json& event) { return pick->RenderAsync(event); }});
    return Play(R"({"type":"bonus_game","win":1234567)" + members + "}" + nextEvent);
  }
  // Those whose prize shows, and is at least so large.
  std::string Coins(float scale = 1) {
    // Goes by the order of the children, not of the taps; coin 7 with the mini sprite reads "7mini
    // ". A scale just above 1 picks the coins that have grown.
    std::string found;
    for (Object* coin : Find("Window/Coins")->Children()) {
      Object& prize = *coin->FindChild("Result/Prize");
      if (prize.IsActiveInTree() && prize.LocalScale().x >= scale)
        found += coin->Name() + prize.Get<Image>()->GetSprite().name + " ";
    }
    return found;
  }
  // Taps whatever a bonus offers, until that has ended.
  void TapThrough(const Task<>& bonus) {
    // Ninety rounds of 1.1 seconds give a bonus 99 seconds to end. Each round looks the names up
    // again, as a bonus may have come or gone since.
    for (int second = 0; second < 90 && bonus.IsRunning(); ++second) {
      Pass(1.1);
      for (const char* name : {"CoinPick", "TripleWheelBonus", "PresetWheel"}) {
        if (!Find(name)) continue;
        for (Button* each : Find(name)->GetAllInChildren<Button>()) {
          if (each->IsInteractable()) each->Clicked().Raise();
        }
      }
    }
    EXPECT_EQ(bonus.Status(), TaskStatus::Done);
  }
  size_t LitRows() {
    return std::ranges::count_if(Find("Ladder")->GetAllInChildren<Toggle>(), &Toggle::IsOn);
  }
  int64_t Balance() { return Get<account::CurrentUserBalance>().Coin().Current(); }

  static constexpr const char* steps = R"(,"steps":["mini","major","mini","grand","mini"])";
  static constexpr const char* wheels = R"({"type":"bonus_game","game_type":"three_wheel",)";
};

TEST_F(BonusTest, TheCoinsShowWhatTheServerHasDecided) {
  SitDown();
  Task<> events = Pick(steps, R"(,{"type":"freespin_end","total_win":12345})");
  Pass(1.1);
  // The coins take the steps in the order of the taps: 7 mini, 2 major, 4 mini, 0 grand. The third
  // mini is left for coin 9.
  for (int coin : {7, 2, 4, 0}) Tap(fmt::format("Coins/{}/Face", coin));
  Pass(20);  // it waits for him
  double tapped = 0;
  Subscription taps =
      Find("CoinPick/Window")->Get<TreasureCoins>()->OnTapCoin.Subscribe([&] { tapped = Time::Now(); });
  Tap("Coins/9/Face");
  // Ended before the tap on 11, so that the measured time stays that of coin 9, which completes
  // the three minis. Coin 11 comes too late and shows no prize.
  taps = {};
  Tap("Coins/11/Face");
  Pass(1.5);
  EXPECT_EQ(Coins(), "0grand 2major 4mini 7mini 9mini ");
  EXPECT_EQ(Coins(1.01f), "4mini 7mini 9mini ");
  ASSERT_TRUE(Comes("Window/mini"));
  EXPECT_NEAR(Time::Now() - tapped, 4, 0.05);
  // The win is 1,234,567: a digit uses the sprite of its own number, the comma uses sprite 10.
  EXPECT_EQ(Find("Window/mini/Amount")->Get<Text>()->GetText(),
            "<sprite=1><sprite=10><sprite=2><sprite=3><sprite=4><sprite=10><sprite=5><sprite=6><sprite=7>");
  ASSERT_TRUE(Comes("FreeSpinEnd"));
  EXPECT_NEAR(Time::Now() - tapped, 8.8, 0.07);
  Pass(2.15);
  EXPECT_EQ(TextOf("FreeSpinEnd/Amount/Number"), "12,345");
  Await(events);

  // Once more, in an auto spin that doesn't wait for him.
  auto& autoSpin = Get<slots::AutoSpinManager>();
  autoSpin.SpecialEventHasTimeoutToSkip = true;
  autoSpin.EnableAutoSpin(-1);
  events = Pick(steps);
  // Auto spin is off again once the bonus runs, yet the coins still turn without a tap, between
  // 14.9 and 15.8 seconds, from coin 0 on in the order of the steps.
  autoSpin.DisableAutoSpin();
  Pass(14.9);
  EXPECT_EQ(Coins(), "");
  Pass(0.9);
  EXPECT_EQ(Coins(), "0mini 1major 2mini 3grand 4mini ");
  Await(events);
  EXPECT_THAT(TakeErrors(), testing::IsEmpty());
}

TEST_F(BonusTest, EachWheelClimbsTheLadder) {
  SitDown();
  // Results count from 0, so a wheel climbs one row more than its number: 2, 0 and 4 light 3, then
  // 4, then 9 rows, and index 8 of the paytable is the ninth row's 9000. A wheel turns five rounds
  // less 45 degrees per step of its result: 1800 - 90 = 1710 for 2.
  Task<> bonus = Play(std::string(wheels) + R"("result":[2,0,4],"reward_index":8,
                      "paytable":[1000,2000,3000,4000,5000,6000,7000,8000,9000]})");
  ASSERT_TRUE(Comes("TripleWheelBonus"));
  Pass(0.5);
  for (auto [wheel, degrees, rows] : {std::tuple(1, 1710, 3), {2, 1800, 4}, {3, 1620, 9}}) {
    Object& board = *Find(fmt::format("Wheel{}/Board", wheel));
    Tap(fmt::format("Spin{}", wheel));
    if (wheel < 3) EXPECT_FALSE(Find("Spin3")->Get<Button>()->IsInteractable());
    float turned = 0, last = 0;
    const double begun = Time::Now();
    ASSERT_TRUE(Until([&] {
      float now = board.LocalAngles().z;
      // The angle wraps at 360, so the shortest signed step since the last look is added: from 350
      // to 10 counts as 20, not -340. This needs less than half a turn between two looks.
      turned += std::remainder(now - std::exchange(last, now), 360.f);
      return Time::Now() > begun + 8.6;
    }));
    EXPECT_NEAR(turned, degrees, 0.1);
    EXPECT_EQ(LitRows(), rows);
  }
  Pass(2.2);
  EXPECT_EQ(TextOf("FreeSpinEnd/Amount/Number"), "9,000");
  Await(bonus);
  EXPECT_FALSE(Find("TripleWheelBonus"));
}

TEST_F(BonusTest, TheWheelsOfTheFirstMachineShowWhatIsPaidAndPayItOnce) {
  SitDown(1);
  auto spin = [&] {
    Tap("SpinControls/Spin");
    EXPECT_TRUE(Comes("TripleWheelBonus"));
    return Get<slots::GameDataSource>().SpinResult();
  };
  auto turn = [&](const char* button) {
    EXPECT_TRUE(Until([&] { return Find(button)->Get<Button>()->IsInteractable(); }));
    Tap(button);
  };
  auto won = [&] { return ServerKeeps("totals")["coin"]; };
  for (int bet = 0; bet < 2; ++bet) {
    slots::SpinResult result = spin();
    for (const char* button : {"Spin1", "Spin2", "Spin3"}) turn(button);
    ASSERT_TRUE(Comes("FreeSpinEnd"));
    Pass(2.2);
    // Without the spin's own win, what is left of the total is the part of the wheels.
    int64_t prize = result.Win() - result.FindEvent("spin")["win"].Integer();
    EXPECT_EQ(TextOf("FreeSpinEnd/Amount/Number"), core::ToThousandFormatString(prize));
    EXPECT_EQ(TextOf(fmt::format("Ladder/{}/Amount", LitRows())), core::ToThousandFormatString(prize));
    ASSERT_TRUE(Comes("SpinControls/Spin"));
    Pass(3);
    Tap("Bet/More");
  }

  int64_t before = Balance(), bet = Get<slots::GameDataSource>().Bet(), win = spin().Win();
  turn("Spin1");
  turn("Spin2");
  Pass(2);
  // Starts again while the third wheel is still unturned. The win must be in the balance exactly
  // once, whichever of the two scenes comes up.
  Start();
  ASSERT_TRUE(Until([&] { return Find("SpinControls/Spin") || Find("Content/lucky_harbor"); }));
  Pass(5);
  EXPECT_FALSE(Find("TripleWheelBonus"));
  EXPECT_EQ(Balance(), before - bet + win) << won();
}

TEST_F(BonusTest, ThePresetWheelLandsOnEachReward) {
  SitDown();
  auto& game = *Find("PresetWheel")->Get<ResultsSetUppedWheelGame>();
  game.Initial({"A4_additional", "a_pony", "more_freespin"}, {25000, 1, 3});
  EXPECT_THAT(TakeErrors(), testing::ElementsAre(testing::HasSubstr("a_pony")));
  Task<> played = game.Enter();
  for (auto [segment, text, count] :
       {std::tuple("A4_additional", "Jewels", "25,000 WIN!"), {"more_freespin", "3 more free spins", ""}}) {
    ASSERT_TRUE(Comes("Wheel/Hint"));
    // An empty count begins with its terminating zero, so the free spins are tapped and the
    // jewels, which have a count, are swiped.
    const bool isTapped = count[0] == 0;
    const Object& board = *Find("Wheel/Board");
    const float before = board.LocalAngles().z;
    isTapped ? Tap("Wheel/Rim") : void(Do(R"({"do":"drag","on":{"path":"Wheel/Rim"},"to":[900,300]})"));
    Pass(0.05);
    const float turned = std::remainder(board.LocalAngles().z - before, 360.f);
    EXPECT_TRUE(isTapped ? turned < 0 : turned > 0) << "a tap turns it clockwise, a swipe to the right back";
    Pass(1);
    Tap("Wheel/Rim");  // nothing, while it turns
    ASSERT_TRUE(Comes("Result/Text"));
    auto& wheel = *Find("Window/Wheel")->Get<PrizeWheel>();
    EXPECT_EQ(Find("Result/Text")->Parent()->Parent(), &wheel.Element(wheel.Selected()));
    EXPECT_EQ(wheel.Element(wheel.Selected()).Name(), segment);
    EXPECT_EQ(TextOf("Result/Text"), text);
    EXPECT_EQ(TextOf("Result/Count"), count);
  }
  Await(played);
  Pass(0.1);
  EXPECT_FALSE(Find("PresetWheel/Window"));
  EXPECT_THAT(TakeErrors(), testing::IsEmpty());
}

TEST_F(BonusTest, WhatCanNotBePlayedIsLoggedAndEnds) {
  SitDown();
  auto expectEnd = [&](const Task<>& bonus, const char* error) {
    SCOPED_TRACE(error);
    TapThrough(bonus);
    EXPECT_THAT(TakeErrors(),
                testing::AllOf(testing::Not(testing::IsEmpty()), testing::Each(testing::HasSubstr(error))));
    EXPECT_FALSE(Find("TripleWheelBonus") || Find("CoinPick/Window"));
  };
  // With [0,0,7] the wheels would climb 1 + 1 + 8 = 10 rows on a ladder of 3. With [0,0,0] they
  // reach row 3, but index 3 asks for a fourth amount.
  for (auto [members, error] :
       {std::pair(R"("result":[0,0,7],"paytable":[1,2,3],"reward_index":2})", "the ladder has 3 rows"),
        {R"("result":[0,0,0],"paytable":[1,2,3],"reward_index":3})", "no amount at 3"},
        {R"("result":[0],"paytable":[1,2,3],"reward_index":0})", "1 of 3 wheels"},
        {R"("result":["a","b","c"]})", "expected a number"}}) {
    expectEnd(Play(std::string(wheels) + members), error);
  }
  expectEnd(Play(R"({"type":"sync_resources_data","data":{"TripleWheelBonus":"nowhere"}},)" +
                 std::string(wheels) + R"("result":[]})"),
            "create TripleWheelBonus error");
  expectEnd(Pick(""), "no steps");
  expectEnd(Pick(R"(,"steps":)" + ToJson(std::vector<std::string>(13, "mini")).Write()), "13 steps");
  const Task<> unknown = Pick(R"(,"steps":["mini","mega"])");
  Pass(1.1);
  for (const char* coin : {"Coins/0/Face", "Coins/1/Face"}) Tap(coin);
  Pass(1.5);
  EXPECT_EQ(Coins(), "0mini ");
  expectEnd(unknown, "mega");
}

TEST_F(BonusTest, ThePaytableTurnsBothWaysAndOpensWhereItWasClosed) {
  SitDown();
  Tap("PayTable");
  Tap("Turner/Previous");
  Tap("Panel/Close");
  EXPECT_FALSE(Find("Pages"));
  Tap("PayTable");
  EXPECT_TRUE(Find("Pages/Lines"));
  Tap("Turner/Next");
  EXPECT_TRUE(Find("Pages/Pays"));
}

TEST(AmountAsSprites, GoesByItsGlyphs) {
  // A sprite's number is the place of the character among the glyphs, counted in characters and
  // not in bytes, so the dot is 3. The space is no glyph and stays.
  EXPECT_EQ(AmountAsSprites("1.0万 ", "01万."), "<sprite=1><sprite=3><sprite=0><sprite=2> ");
}

}  // namespace

}  // namespace tidewheel::legacy
