/*
 * Checks the win lines of the title and its bonus, a wheel that can lead on to catching flying
 * notes. Spin, Bonus and prizes build the server's answers, and the amounts on screen come out at
 * twice the scripted ones. Winning lines light up in turn and are dropped by the next bet, while
 * the bonus runs within the bet and tells its win before the bet ends. Two tests drive a line or
 * the wheel directly, to set moments that a scripted bet would not hit exactly.
 */
#include "slots/titles/windfall_fair/sky_wheel.h"
#include "slots/titles/windfall_fair/win_line.h"
#include "tests/slots/titles/common/title.h"

namespace tidewheel::windfall_fair {

namespace {

using namespace testing;

class WindfallFairTest : public legacy::SampleTitleTest {
 protected:
  static std::string Spin(std::string_view more = R"("lines":{})") {
    // A comma stands before more already, so it has to hold at least one field.
    return fmt::format(
        R"({{"type":"spin","result":[["A1","A2","S"],["B1","S","B3"],["S","A2","A3"],["B1","B2","B3"],["A1","A2","A3"]],{}}})",
        more);
  }
  // The wheel has sixteen places, credits at the even indexes and prizes at the odd ones: index 3
  // is mini, 4 is the credit 3, 5 is money_catch and 15 is grand.
  static constexpr const char* prizes =
      R"("jackpots":[5,6,7,8],"bonus_wheel":[1,"money_catch",2,"mini",3,"money_catch",4,"minor",5,"money_catch",6,"major",7,"money_catch",8,"grand"])";
  // A bet that only the bonus wins.
  static std::string Bonus(int win, std::string_view outcome, std::string_view wheel = prizes) {
    return BetOf(fmt::format(R"({},{{"type":"bonus_game","data":{{"win":{},{},{}}}}},{{"type":"score"}})",
                             Spin(), win, wheel, outcome),
                 win);
  }
  // The notes that can still be caught.
  std::vector<FlyingMoney*> Notes() {
    std::vector<FlyingMoney*> notes;
    for (FlyingMoney* each : Find("MoneyCatch/Notes")->GetAllInChildren<FlyingMoney>()) {
      if (each->GetButton().IsRunning()) notes.push_back(each);
    }
    return notes;
  }
  // Which of the lines is lit, if any.
  std::string LitLine() {
    for (int number = 1; number <= 15; ++number) {
      if (Find(fmt::format("Lines/{}", number))) return std::to_string(number);
    }
    return "";
  }
};

TEST_F(WindfallFairTest, EachLineShowsItsWinInTurnUntilTheNextSpin) {
  const std::string bet = BetOf(
      Spin(
          R"("lines":{"2":[[0,2],[1,2],[2,2]],"9":[[0,0],[1,1],[2,1],[3,1]],"15":[[0,0],[1,1],[2,2]]},"win_per_line":{"2":1000,"9":2000,"15":3000},"win":6000)"),
      6000);
  Visit("windfall_fair", bet + "," + bet);
  Bet();
  ASSERT_TRUE(Until([&] { return LitLine() == "2"; }));
  EXPECT_EQ(TextOf("Lines/2/Win/Amount"), "2,000");
  // Three symbols on five reels fill 3/5 of the line.
  EXPECT_FLOAT_EQ(Find("Lines/2/Lit")->Get<Image>()->GetFillAmount(), 0.6f);
  double began = Time::Now();
  for (auto [line, win] : {std::pair("9", "4000"), {"15", "6000"}}) {
    ASSERT_TRUE(Until([&] { return LitLine() == line; }));
    // The exchange hands back the last start and sets a new one, so each pass measures one line's
    // turn and not the time since the first.
    EXPECT_NEAR(Time::Now() - std::exchange(began, Time::Now()), 5.1, 0.05);
    EXPECT_EQ(TextOf(fmt::format("Lines/{}/Win/Amount", line)), win);
  }
  EXPECT_NEAR(SecondsOf([&] { return Until([&] { return LitLine().empty(); }); }), 5, 0.05);
  Pass(6);
  EXPECT_EQ(LitLine(), "");
  EXPECT_FALSE(Find("Machine/Win"));

  for (auto [lines, seconds] : {std::pair(R"({"2":[]})", 1), {"{}", 0}}) {
    const Task<> event = Play(fmt::format(R"({{"type":"show_lines","lines":{}}})", lines));
    EXPECT_NEAR(SecondsOf([&] { return Until([&] { return !event.IsRunning(); }); }), seconds, 0.05);
  }

  Bet();
  ASSERT_TRUE(Until([&] { return LitLine() == "2" && !IsBetting(); }));
  Bet();
  EXPECT_EQ(LitLine(), "");
  EXPECT_FALSE(Find("Machine/Win"));
  EXPECT_EQ(Game().Win(), 0);
}

TEST_F(WindfallFairTest, TheFrameSwingsAsFarAsItsLineHasWon) {
  Visit("windfall_fair");
  struct {
    int line, symbols;
    const char* win;
    float end;
  } cases[] = {{1, 2, "12,345", 207}, {1, 3, "12,345", 412},    {2, 4, "12,345", 620}, {3, 5, "12,345", 823},
               {5, 2, "12345", 212},  {12, 3, "12345", 461.3f}, {14, 3, "12345", 0}};
  for (const auto& each : cases) {
    Object& line = *Find("Machine")->FindChild(fmt::format("Lines/{}", each.line));
    line.SetActive(true);
    line.Get<CashCatchLine>()->ShowLine(12'345, each.symbols);
    EXPECT_EQ(line.FindChild("Win/Amount")->Get<Text>()->GetText(), each.win);
    Object* frame = line.FindChild(each.line > 3 ? "Way/Frame" : "Frame");
    // A swing takes a second each way, so samples a second apart find the frame at its end and at
    // 0 by turns.
    for (float end : {each.end, 0.f, each.end, 0.f, each.end}) {
      Pass(1);
      if (frame) EXPECT_NEAR(frame->LocalPosition().x, end, 15) << each.line;
    }
    line.SetActive(false);
  }
}

TEST_F(WindfallFairTest, ThreeWheelsMoveAndHoldNothingUp) {
  Visit("windfall_fair",
        BetOf(Spin(R"("bonus":[[0,2],[1,1]])")) + "," + BetOf(Spin(R"("bonus":[[0,2],[1,1],[2,0]])")));
  // Two bonus positions leave the symbol's glow off and three turn it on; the bet has to end in
  // both cases.
  for (bool moves : {false, true}) {
    Bet();
    ASSERT_TRUE(BetEnds());
    Pass(0.1);
    EXPECT_EQ(Machine().GetSymbol(1, 1)->GetObject().FindChild("Look/Glow")->IsActive(), moves);
  }
}

TEST_F(WindfallFairTest, NotesHaveTheirValuesInTheOrderOfTaps) {
  Visit(
      "windfall_fair",
      Bonus(
          1'250'500,
          R"("bonus_type":"money_catch","wheel_index":5,"money_catch_index":2,"money_array":[500,1250000])"));
  Bet();
  ASSERT_TRUE(Comes("SkyWheel/Fair"));
  EXPECT_EQ(TextOf("Board/14/Cabin/Look/Credit"), "16");
  EXPECT_EQ(TextOf("Jackpots/Grand/Amount"), "16");
  EXPECT_NEAR(SecondsOf([&] { return Until([&] { return Find("MoneyCatch/Notes") && !Notes().empty(); }); }),
              14, 0.1);
  EXPECT_FALSE(Find("SkyWheel/Fair"));
  EXPECT_EQ(Notes().size(), 20);
  FlyingMoney& rising = *Notes()[0];
  rising.InitMoney(300, 150);
  // The note climbs 150 a second, from -100 to 350 in three seconds. One more would make 500, but
  // it reads -310, so it has started again from below.
  for (auto [seconds, height] : {std::pair(2, -100), {3, 350}, {1, -310}}) {
    Pass(seconds);
    EXPECT_NEAR(rising.GetObject().LocalPosition().y, height, 15);
  }
  Pass(60);  // he takes his time
  EXPECT_EQ(Notes().size(), 20);

  // The list is taken once, because Notes would leave out the caught ones and shift the indexes of
  // the rest.
  const std::vector<FlyingMoney*> notes = Notes();
  // The first tap gets 500 and the second 1,250,000, whichever note is hit; doubled, they read
  // 1,000 and 2.5M.
  notes[7]->GetButton().Clicked().Raise();
  Pass(0.4);
  notes[3]->GetButton().Clicked().Raise();
  notes[4]->GetButton().Clicked().Raise();  // there is no third value
  EXPECT_EQ(notes[7]->GetObject().FindChild("Won/Value")->Get<Text>()->GetText(), "1,000");
  EXPECT_EQ(notes[3]->GetObject().FindChild("Won/Value")->Get<Text>()->GetText(), "2.5M");
  EXPECT_TRUE(notes[4]->GetButton().IsRunning());
  ASSERT_TRUE(Until([&] { return TextOf("Caught/Total") == "2,501,000"; }));
  EXPECT_EQ(Game().Win(), 0);
  ASSERT_TRUE(Goes("MoneyCatch/Notes"));
  ASSERT_TRUE(BetEnds());
  EXPECT_EQ(Game().Win(), 2'501'000);
}

TEST_F(WindfallFairTest, WhatTheWheelBringsTakesItsTimeAndWhatItLacksIsLeftOut) {
  // An index off the wheel or an amount that is no number adds two faults, but the show keeps its
  // length and the scripted win of 700 still pays 1,400.
  struct {
    const char* outcome;
    double seconds;  // until the win is told
    int faults = 0;
    const char* wheel = prizes;
  } cases[] = {
      {R"("bonus_type":"grand","wheel_index":15)", 8},
      {R"("bonus_type":"credit","wheel_index":4,"multiplier_index":3)", 12},
      {R"("bonus_type":"credit","wheel_index":99,"multiplier_index":-1)", 12, 2},
      {R"("bonus_type":"money_catch","wheel_index":1,"money_catch_index":0)", 13},
      {R"("bonus_type":"money_catch","wheel_index":1,"money_catch_index":0,"money_array":["many"])", 13, 2},
      {R"("bonus_type":"mini","wheel_index":3)", 8, 0, R"("jackpots":[1],"bonus_wheel":[])"},
  };
  for (const auto& each : cases) {
    SCOPED_TRACE(each.outcome);
    Visit("windfall_fair", Bonus(700, each.outcome, each.wheel));
    Bet();
    ASSERT_TRUE(Comes("SkyWheel/Fair"));
    EXPECT_NEAR(SecondsOf([&] { return Comes("FreeSpinEnd"); }), each.seconds + 0.8, 0.1);
    ASSERT_TRUE(BetEnds());
    Pass(1.1);
    EXPECT_FALSE(Find("SkyWheel/Fair") || Find("MoneyCatch/Notes"));
    EXPECT_EQ(Game().Win(), 1400);
    EXPECT_THAT(TakeErrors(), SizeIs(each.faults));
  }
}

TEST_F(WindfallFairTest, AWheelThatIsCalledBackOnItsWayOutStays) {
  Visit("windfall_fair");
  CashCatchWheel& wheel = *Find("Screen")->GetAllInChildren<CashCatchWheel>(true).at(0);
  auto call = [&] { wheel.RenderAsync(Json::Parse(R"({"bonus_type":"mini","wheel_index":3})")).Forget(); };
  call();
  Pass(1.1);
  wheel.Hide();
  // Half a second in, the wheel is still on its way out; the new call must overrule that movement,
  // or the wheel would not come to rest at y 0.
  Pass(0.5);
  call();
  Pass(1.1);
  ASSERT_TRUE(Find("SkyWheel/Fair"));
  EXPECT_EQ(wheel.GetObject().AnchoredPosition().y, 0);
}

}  // namespace

}  // namespace tidewheel::windfall_fair
