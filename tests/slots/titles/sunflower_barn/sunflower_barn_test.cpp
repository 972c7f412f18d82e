/*
 * Checks the bees that are collected in free games: the panel with its four goals, the symbols
 * that goals take off the strips, and the hives that play in turn. Counts reach the panel through
 * the session record, either from a scripted bet or by an update in the test.
 */
#include "slots/legacy/record.h"
#include "tests/slots/titles/common/rolling_strips.h"
#include "tests/slots/titles/common/title.h"

namespace tidewheel::sunflower_barn {

namespace {

using namespace testing;

class SunflowerBarnTest : public legacy::SampleTitleTest {
 protected:
  // Gives count, ticks and what is missing to the next goal: "8: xx-- 5". The last part is left
  // out when no goal remains.
  std::string Panel() {
    std::string text = TextOf("Bees/Count") + ": ";
    for (int i = 1; i <= 4; ++i) text += Find(fmt::format("Bees/Combs/{}/Tick", i)) ? "x" : "-";
    return text + (Find("Bees/Goal") ? " " + TextOf("Bees/Goal/Left") : "");
  }
};

TEST_F(SunflowerBarnTest, WhoComesBackFindsWhatHeHasCollectedAndTheStripsThatGoWithIt) {
  constexpr const char* spin =
      R"({{"win":0,"events":[{{"type":"spin","result":[["A1","B1","B2"],["B1","A5","B3"],
      ["B3","B2","A4"],["A1","B2","B3"],["B1","B2","B3"]]}}],"game":{{"freespins":{},"collections":8}}}})";
  Visit("sunflower_barn", fmt::format(R"({{"run":[{},{},{}]}})", fmt::format(spin, 9), fmt::format(spin, 8),
                                      fmt::format(spin, 7)));
  Bet();
  Pass(1);
  SignIn();
  Enter("sunflower_barn");
  Pass(1.5);
  EXPECT_EQ(Panel(), "8: xx-- 5");

  legacy::RollingStrips strips(Machine());
  std::map<std::string, int> rolled;
  for (int frame = 0; frame < 600; ++frame, Pass(1 / 60.)) {
    for (const auto& names : strips.Look())
      for (const std::string& each : names) ++rolled[each];
  }
  // Two goals are reached at 8, so A2 and A3 are gone from the strips, and A1 rolls by about three
  // times as often as A4.
  EXPECT_EQ(rolled["A2"], 0);
  EXPECT_EQ(rolled["A3"], 0);
  EXPECT_GT(rolled["A4"], 10);
  EXPECT_NEAR(static_cast<double>(rolled["A1"]) / rolled["A4"], 3, 1);
}

TEST_F(SunflowerBarnTest, EachGoalTakesASymbolAndHivesPlayOneAfterTheOther) {
  Visit("sunflower_barn");
  auto& record = Get<legacy::GameSessionRecord>();
  struct {
    std::string collected;
    const char* panel;
  } cases[] = {{"0", "0: ---- 4"}, {"6", "6: x--- 1"}, {"7", "7: xx-- 6"},   {"15", "15: xxxx"},
               {"20", "20: xxxx"}, {"1", "1: ---- 3"}, {"null", "1: ---- 3"}};
  // The order matters: null keeps the count of the case before it, which is 1.
  for (auto& each : cases) {
    record.Update(Json::Parse(R"({"id":1,"freespins":3,"collections":)" + each.collected + "}"));
    Machine().onCollected.Raise();
    EXPECT_EQ(Panel(), each.panel);
  }
  for (const char* type : {"freespin_begin", "free_respin"}) {
    record.Update(Json::Parse(R"({"id":1,"freespins":3,"collections":15})"));
    Await(Play(fmt::format(R"({{"type":"{}","times":3}})", type)));
    // Both events begin a new collection, so the 15 set before each of them falls back to 0.
    EXPECT_EQ(Panel(), "0: ---- 4") << type;
  }
  // The comma turns the awaited event into a condition that is true at once, so the time measured
  // is that of the event itself.
  EXPECT_NEAR(
      SecondsOf([&] { return Await(Play(R"({"type":"freespin_add","pos":[[1,0],[2,1],[3,2]]})")), true; }),
      5.5, 0.1);
  EXPECT_NEAR(SecondsOf([&] { return Await(Play(R"({"type":"freespin_add","pos":[]})")), true; }), 0, 0.1);
}

}  // namespace

}  // namespace tidewheel::sunflower_barn
