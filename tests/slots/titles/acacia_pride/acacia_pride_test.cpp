/*
 * Plays scripted server events and bets to one slot title and checks, on the app's clock, what
 * comes into view, when it goes and which mode is left behind. The tests either hand single events
 * to Play after a visit, or give Visit the answer that the coming bet gets. A task from Play or
 * StartSpinAsync is held while the screen is examined and awaited at the end.
 */
#include "slots/titles/common/modes/play_look.h"
#include "tests/slots/titles/common/rolling_strips.h"
#include "tests/slots/titles/common/title.h"

namespace tidewheel::acacia_pride {

namespace {

using namespace testing;

class AcaciaPrideTest : public legacy::SampleTitleTest {
 protected:
  // What is passed as more lands behind the result array and before the closing brace, so it has
  // to be empty or begin with a comma. It is an argument and not the format, so its own braces
  // aren't doubled.
  static std::string Spin(std::string_view more = "") {
    return fmt::format(R"({{"type":"spin","result":[["A1","A1","A1"],["B1","A1","B3"],["B1","A1","A3"],
                          ["B1","B2","B3"],["A2","A2","A3"]]{}}})",
                       more);
  }
};

TEST_F(AcaciaPrideTest, TheFirstGemIsTheThirdModeAndItsPanelWaitsForTheScatters) {
  Visit("acacia_pride");
  const Task<> event = Play(R"({"type":"freespin_begin","scatters":[[0,1],[1,1],[2,2]]})");
  EXPECT_NEAR(SecondsOf([&] { return Comes("Choice"); }), 2, 0.1);
  Pass(0.5);
  Answer("perform", "");
  auto x = [&](int mode) { return Find(fmt::format("Hides/{}", mode))->Position().x; };
  // The higher the mode's number, the further left it stands: 3, 2, 1.
  EXPECT_TRUE(x(3) < x(2) && x(2) < x(1));
  Tap("Hides/3/Pick");
  EXPECT_THAT(Calls("perform").back(), HasSubstr(R"("free_mode":"3")"));
  EXPECT_NEAR(SecondsOf([&] { return Goes("Choice"); }), 1.5, 0.1);
  Await(event);
  EXPECT_EQ(Get<legacy::PlayLook>().Mode().Current(), "3");
}

TEST_F(AcaciaPrideTest, TheReelsWaitForTheTipsAndThenDrawTallerWilds) {
  // The first bet's answer tells what the next spin gets: add_index 2 becomes the "+2" on the
  // tips, and wild_number 3 the least height of the wilds.
  Visit("acacia_pride", fmt::format(R"({{"win":0,"events":[{},{{"type":"bet_finish"}}],
                                        "game":{{"next":{{"add_index":2,"wild_number":3}}}}}})",
                                    Spin()));
  Bet();
  ASSERT_TRUE(BetEnds());
  const double began = Time::Now();
  const Task<> start = Get<slots::ISlotsGame>().StartSpinAsync();
  for (int tip = 1; tip <= 4; ++tip) {
    const std::string path = fmt::format("Tips/Tip{}/Fall", tip);
    ASSERT_TRUE(Comes(path));
    // Tips come 0.7 s apart: the first at 0, the fourth at 2.1. The start is over after 4 × 0.7 =
    // 2.8 s.
    EXPECT_NEAR(Time::Now() - began, 0.7 * (tip - 1), 0.1);
    EXPECT_EQ(TextOf(path + "/Number"), "+2");
    EXPECT_TRUE(Find(path + "/Gem1"));
    EXPECT_FALSE(Find(path + "/Gem2") || Machine().Reels()[0]->IsSpinning());
  }
  Await(start);
  EXPECT_NEAR(Time::Now() - began, 2.8, 0.1);
  EXPECT_FALSE(Find("Tips/Tip1"));

  legacy::RollingStrips strips(Machine());
  // Lengths of 3 and 4 must both turn up. Neighbouring runs read as one, 3 + 3 = 6 or 3 + 4 = 7,
  // so a 5 can't come about.
  std::set<int> runs;
  for (double passed = 0; passed < 20; passed += 0.01, Pass(0.01)) strips.Look();
  Machine().AbortSpin();
  size_t landed = 0;
  ASSERT_TRUE(Until([&] {
    for (const auto& names : strips.Look()) {
      ++landed;
      for (auto run = std::ranges::find(names, "W"); run != names.end();) {
        // A run that touches either end of the list may be cut off and isn't counted. In A1 W W W
        // B1 it begins at 1 and ends before 4, which gives 3.
        const auto end = std::find_if(run, names.end(), [](const std::string& each) { return each != "W"; });
        if (run != names.begin() && end != names.end()) runs.insert(static_cast<int>(end - run));
        run = std::find(end, names.end(), "W");
      }
    }
    return landed == 5;
  }));
  // Two may follow one another.
  EXPECT_THAT(runs, AllOf(Contains(3), Contains(4), Each(AllOf(Ge(3), Ne(5)))));
}

TEST_F(AcaciaPrideTest, LionsRoarOverTheReelThatTheyFillUntilTheNextSpin) {
  // The first merge covers the three rows of reel 0 and brings Lion0. The second names a reel 9
  // that isn't there, so there must be no Lion1.
  Visit("acacia_pride", BetOf(Spin(R"(,"lines":[[[0,1],[1,1],[2,1]]],"win":700,
                                      "merge_symbols":[{"A1":[[0,0],[0,1],[0,2]]},{"A1":[[9,0]]}])") +
                                  R"(,{"type":"score"})",
                              700));
  Bet();
  ASSERT_TRUE(Comes("Lions/Lion0"));
  EXPECT_FALSE(Find("Lions/Lion1"));
  ASSERT_TRUE(BetEnds());
  Bet();
  EXPECT_TRUE(Goes("Lions/Lion0"));
}

TEST_F(AcaciaPrideTest, ATotalOfNothingOnlySaysThatItIsOver) {
  Visit("acacia_pride");
  for (auto [total, hint] : {std::pair(1234567, "Rock/Coins"), {0, "Rock/Feature"}}) {
    const Task<> event = Play(fmt::format(R"({{"type":"freespin_end","total_win":{}}})", total));
    ASSERT_TRUE(Comes("Total/Rock"));
    EXPECT_TRUE(Find(hint));
    // One of the two was found just before, so this says that the other is missing.
    EXPECT_EQ(Find("Rock/Coins") && Find("Rock/Feature"), false);
    EXPECT_NEAR(SecondsOf([&] { return Goes("Total/Rock"); }), 3, 0.1);
    Await(event);
  }
}

}  // namespace

}  // namespace tidewheel::acacia_pride
