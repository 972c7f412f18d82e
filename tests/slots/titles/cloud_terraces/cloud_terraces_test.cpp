/*
 * Plays bets whose results are scripted as JSON and checks what the screen then shows: the free
 * spins left on two signs, the total, the pick between two discs and the winning lines. The tests
 * join one fixed spin with the events in question, hand the bets over with Visit, and let time
 * pass until the screen has what they wait for. The signs are read as one short text, so that a
 * whole course of play can be compared at once.
 */
#include <fmt/ranges.h>

#include "engine/ui/graphics/line.h"
#include "slots/kit/bonus/bonus_game.h"
#include "tests/slots/titles/common/title.h"

namespace tidewheel::cloud_terraces {

namespace {

using namespace testing;

class CloudTerracesTest : public legacy::SampleTitleTest {
 protected:
  static constexpr const char* spin =
      R"({"type":"spin","result":[["A1","B1","B2"],["A1","B3","B4"],["A1","B1","B4"],["A4","B2","B5"],["A5","B1","B2"]]})";
  // With the state that it leaves: the mode, and the free spins that are left in heaven and on earth.
  static std::string Result(const std::string& more, int mode, int heaven, int earth, int win = 0) {
    // `more` has to be empty or begin with a comma, since it follows the spin inside the list of
    // events. The number of free spins is the sum of the two sides, so the two can't disagree.
    return fmt::format(
        R"({{"win":{},"bet_standard":10000,"events":[{}{}],
            "game":{{"freespins":{},"free_mode":{},"heaven_earth_free_spin_times":[{},{}]}}}})",
        win, spin, more, heaven + earth, mode, heaven, earth);
  }
  std::string Digits(const std::string& label) { return Find(label)->Get<Text>()->GetText(); }
  // What the two signs beside the reels read.
  std::string Banks() {
    // The signs are joined without a gap, with "-" for one that isn't there: "last-" is heaven's
    // last spin with nothing on earth.
    std::string seen;
    for (const char* each : {"Bank1", "Bank2"})
      seen += !Find(each)                         ? "-"
              : Find(std::string(each) + "/Last") ? "last"
                                                  : Digits(std::string(each) + "/Left");
    return seen;
  }
  bool Shines(int reel, int row) {
    return Machine().GetSymbol(reel, row)->GetObject().FindChild("Look/Glow")->IsActive();
  }
};

TEST_F(CloudTerracesTest, WhoComesBackPlaysWhatIsLeftInHeavenAndThenOnEarth) {
  // The first result leaves 3 + 1 = 4 free spins, which the wait below looks for before he signs
  // in anew; the other four results are played after that.
  const std::string run = fmt::format(
      R"({{"run":[{},{},{},{},{}]}})", Result(R"(,{"type":"freespin_begin","free_mode":1})", 1, 3, 1),
      Result("", 1, 2, 1), Result("", 1, 1, 1),
      Result(R"(,{"type":"feature_freespin_end","free_mode":2,"total_win":0})", 2, 0, 1),
      Result(R"(,{"type":"freespin_end","total_win":0},{"type":"bet_finish"})", 0, 0, 0, 1'234'567));
  Visit("cloud_terraces", run);
  Game().SetOriginBet(10'000);
  Bet();
  ASSERT_TRUE(Until([this] { return Game().SpinResult().FreeSpins() == 4; }));
  SignIn();
  Enter("cloud_terraces");
  std::vector<std::string> seen;
  ASSERT_TRUE(Until(
      [&] {
        // Noted only when it differs from the one before, so the list doesn't depend on how often
        // the screen is looked at.
        if (std::string banks = Banks(); seen.empty() || seen.back() != banks) seen.push_back(banks);
        return Find("Total") != nullptr;
      },
      100));
  auto number = [](int n) { return legacy::AmountAsSprites(std::to_string(n)); };
  EXPECT_THAT(seen, ElementsAre(number(3) + number(1), number(2) + number(1), number(1) + number(1),
                                "last" + number(1), "-" + number(1), "-last"));
  EXPECT_EQ(Digits("Total/Digits"), legacy::AmountAsSprites("1,234,567"));
  EXPECT_NEAR(SecondsOf([this] { return Goes("Total"); }), 3, 0.1);
  EXPECT_EQ(Banks(), "--");
}

TEST_F(CloudTerracesTest, FreeSpinsMayAlsoEndByNamingNormalPlay) {
  Visit("cloud_terraces",
        fmt::format(R"({{"run":[{},{}]}})", Result(R"(,{"type":"freespin_begin","free_mode":1})", 1, 1, 0),
                    Result(R"(,{"type":"freespin_end","free_mode":0},{"type":"bet_finish"})", 0, 0, 0)));
  Bet();
  ASSERT_TRUE(Until([this] { return Banks() == "last-"; }));
  ASSERT_TRUE(BetEnds());
  EXPECT_EQ(Banks(), "--");
}

TEST_F(CloudTerracesTest, TheTotalIsThatOfTheseFreeSpinsHoweverTheyEnd) {
  // The total follows the result's win, not the event: the second case names 1000 there but wins
  // 1500, and shows 3,000, as amounts come out doubled at this bet. Without a win the panel has no
  // digits.
  struct {
    const char* end;
    int win;
    std::string total;
  } cases[] = {{R"("freespin_end")", 1000, "2,000"},
               {R"("feature_freespin_end","total_win":1000)", 1500, "3,000"},
               {R"("freespin_end")", 0, ""}};
  std::string runs;
  for (auto& each : cases)
    runs += fmt::format(
        R"({}{{"run":[{},{}]}})", runs.empty() ? "" : ",",
        Result(R"(,{"type":"freespin_begin","free_mode":1})", 1, 1, 0),
        Result(fmt::format(R"(,{{"type":{}}},{{"type":"bet_finish"}})", each.end), 0, 0, 0, each.win));
  Visit("cloud_terraces", runs);
  for (auto& each : cases) {
    Bet();
    ASSERT_TRUE(Comes("Total"));
    EXPECT_EQ(Find("Total/Digits") ? Digits("Total/Digits") : "", legacy::AmountAsSprites(each.total))
        << each.end;
    ASSERT_TRUE(BetEnds());
  }
}

TEST_F(CloudTerracesTest, WhicheverSideIsPickedHasWhatTheServerHasDecided) {
  // Counted from 0, result 2 is the last 100, which is also the win of the bet. The side that he
  // taps has to show it, and the other one the 500.
  const std::string pick = BetOf(
      std::string(spin) + R"(,{"type":"bonus_game","choice":[100,500,100],"result":2},{"type":"score"})",
      100);
  Visit("cloud_terraces", pick + "," + pick);
  Game().SetOriginBet(10'000);
  for (const char* side : {"Earth", ""}) {  // then none is tapped
    Bet();
    ASSERT_TRUE(Comes("Pick/Hint"));
    if (*side) Tap(std::string("Disc/") + side + "/Pick");
    ASSERT_TRUE(Comes("Disc/Earth/Score") && Until([this] { return TextOf("Disc/Earth/Score") != ""; }, 6));
    const std::string earth = TextOf("Disc/Earth/Score"), heaven = TextOf("Disc/Heaven/Score");
    EXPECT_THAT((std::vector{heaven, earth}), UnorderedElementsAre("100", "500"));
    if (*side) EXPECT_EQ(earth, "100");
    ASSERT_TRUE(Goes("Pick"));
    EXPECT_EQ(Game().Win(), 100);
    ASSERT_TRUE(BetEnds());
    EXPECT_EQ(Game().Win(), 100);
  }
}

TEST_F(CloudTerracesTest, ALineIsDrawnWhileItsSymbolsShine) {
  Visit("cloud_terraces",
        BetOf(std::string(spin) +
              R"(,{"type":"lines","slots_win":0,"lines":[[[0,0],[1,0],[2,0]],[[0,2],[1,2],[2,2]]]})"));
  Bet();
  ASSERT_TRUE(BetEnds());
  Pass(2);
  std::set<bool> lower;
  // Thirty seconds of looks, 0.1 s apart; those that find no line are skipped. Row 0 goes with the
  // line below zero, and both lines must have been seen by the end.
  for (int look = 0; look < 300; ++look, Pass(0.1)) {
    std::vector<Line*> drawn = Find("Machine/Lines")->GetAllInChildren<Line>();
    if (drawn.empty()) continue;
    ASSERT_EQ(drawn.size(), 1);
    const bool isLower = drawn[0]->GetPoints().at(1).y < 0;
    if (Shines(0, 0)) EXPECT_TRUE(isLower);
    if (Shines(0, 2)) EXPECT_FALSE(isLower);
    lower.insert(isLower);
  }
  EXPECT_EQ(lower.size(), 2);
}

TEST_F(CloudTerracesTest, WhatTheServerSpoilsIsLeftOut) {
  // Each bet has one flaw: a result past the end of its two choices, the modes 3 and 7, and reel 9
  // of five. Each must give exactly one error and still end, with no sign left standing.
  const std::string bets[] = {
      BetOf(std::string(spin) + R"(,{"type":"bonus_game","choice":[100,500],"result":2})"),
      BetOf(std::string(spin) + R"(,{"type":"freespin_add","free_mode":3,"times":5,"feature_pos":[]})"),
      BetOf(std::string(spin) + R"(,{"type":"feature_freespin_end","free_mode":7,"total_win":0})"),
      BetOf(std::string(spin) +
            R"(,{"type":"lines","slots_win":0,"lines":[[[0,0],[1,0],[2,0]]],"scatter_reels":[9]})")};
  Visit("cloud_terraces", fmt::format("{}", fmt::join(bets, ",")));
  for (size_t i = 0; i < std::size(bets); ++i) {
    Bet();
    ASSERT_TRUE(BetEnds());
    EXPECT_EQ(TakeErrors().size(), 1) << bets[i];
    EXPECT_EQ(Banks(), "--");
  }
}

}  // namespace

}  // namespace tidewheel::cloud_terraces
