/*
 * Feeds a slot title prepared bet answers and checks which letters it announces as wild, and when.
 * A hint has to come while the reels still turn, and in free spins after a cutscene that a tap
 * cuts short. Letters reads a hint back as text, so both tests can compare it with the symbols
 * named in the answers.
 */
#include "tests/slots/titles/common/title.h"

namespace tidewheel::bamboo_post {

namespace {

using namespace testing;

class BambooPostTest : public legacy::SampleTitleTest {
 protected:
  static std::string Spin(const char* more = "") {
    return fmt::format(
        R"({{"type":"spin","result":[["A1","B1","B2"],["A2","B3","B4"],["B1","A3","B4"],["A4","B2","B5"],["A5","B1","B2"]]{}}})",
        more);
  }
  // The order is K, Q, J wherever they stand in the hint, and a letter that isn't found is left
  // out.
  std::string Letters(const std::string& hint) {
    std::string seen;
    for (const char* each : {"K", "Q", "J"}) seen += Find(hint + "/Letters/" + each) ? each : "";
    return seen;
  }
};

TEST_F(BambooPostTest, TheLettersThatTurnWildAreToldBeforeTheReelsStop) {
  // The cells are reel and row: [0,1] and [2,0] are both B1, [1,1] is B3. Three cells thus make
  // two letters.
  Visit("bamboo_post", BetOf(Spin(R"(,"replace_with_wild":[[0,1],[1,1],[2,0]])")));
  Bet();
  ASSERT_TRUE(Comes("Machine/Hint"));
  EXPECT_EQ(Letters("Machine/Hint"), "KJ");
  for (const auto& each : Machine().Reels()) EXPECT_TRUE(each->IsTurning());
  ASSERT_TRUE(BetEnds());
}

// Seven bags are more than there are pandas. The second time only the event has the letters.
TEST_F(BambooPostTest, TheCutsceneCanBeTappedAway) {
  // A bet that wins one free spin. What is passed as more goes into the game object, behind
  // freespins, and needs its leading comma.
  auto first = [](const char* more) {
    return fmt::format(
        R"({{"win":0,"bet_standard":10000,"events":[{},{{"type":"freespin_begin","times":1,"replace_symbols":["B2"],
          "scatters":[[0,0],[1,1],[2,2],[3,0],[4,1],[0,1],[1,2]]}}],"game":{{"freespins":1{}}}}})",
        Spin(), more);
  };
  const std::string last = fmt::format(
      R"({{"win":0,"bet_standard":10000,"events":[{},{{"type":"freespin_end","total_win":0}},{{"type":"bet_finish"}}],
          "game":{{"freespins":0}}}})",
      Spin());
  // Each run is a bet and the free spin that ends it. In the first run the game object repeats the
  // event's replace_symbols, in the second it doesn't.
  Visit("bamboo_post", fmt::format(R"({{"run":[{0},{2}]}},{{"run":[{1},{2}]}})",
                                   first(R"(,"replace_symbols":["B2"])"), first(""), last));
  for (bool isTapped : {false, true}) {
    Bet();
    ASSERT_TRUE(Comes("Cutscene"));
    const double began = Time::Now();
    Pass(2);
    if (isTapped) Tap("Cutscene/Tap");
    ASSERT_TRUE(Comes("FreeHint"));
    // A tap after 2 s brings the hint at once, while the untouched cutscene takes 12.3 s.
    EXPECT_NEAR(Time::Now() - began, isTapped ? 2 : 12.3, 0.2);
    EXPECT_EQ(Letters("FreeHint"), "Q");
    ASSERT_TRUE(BetEnds());
    EXPECT_FALSE(Find("FreeHint"));
  }
}

}  // namespace

}  // namespace tidewheel::bamboo_post
