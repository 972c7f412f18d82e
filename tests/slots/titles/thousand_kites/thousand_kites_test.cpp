/*
 * Plays scripted free games and checks how the boards multiply and fold as red envelopes are
 * counted. The static helpers nest JSON: Spin makes the events, Game wraps them with the counts
 * left, and Begin opens the free spins; Visit hands the results over in the order in which they
 * are played. Boards and Column then read the scene, so a check on a column also tells how many
 * boards stand.
 */
#include "tests/slots/titles/common/title.h"

namespace tidewheel::thousand_kites {

namespace {

using namespace testing;

class ThousandKitesTest : public legacy::SampleTitleTest {
 protected:
  // Twenty columns, with an envelope at the lower end of the sixth.
  static std::string Spin(const std::string& more = "") {
    std::string columns = R"(["A1","B1","B2"])";
    // Columns count from 0 and the first name is the lowest cell, so R at i == 5 is cell [5,0],
    // the one that packet names. With five reels to a board, it lies on the first reel of the
    // second board.
    for (int i = 1; i < 20; ++i) columns += i == 5 ? R"(,["R","B3","B4"])" : R"(,["A2","B3","B4"])";
    return fmt::format(R"({{"type":"spin","result":[{}]}}{})", columns, more);
  }
  static std::string Game(const std::string& events, int free, int envelopes) {
    return fmt::format(
        R"({{"win":0,"bet_standard":10000,"events":[{}],"game":{{"freespins":{},"red_envelopes":{}}}}})",
        events, free, envelopes);
  }
  static std::string Begin(int free, int envelopes) {
    return Game(Spin(fmt::format(R"(,{{"type":"freespin_begin","times":{}}})", free)), free, envelopes);
  }
  // The leading comma lets this follow the spin event when it is passed as more.
  static constexpr const char* packet = R"(,{"type":"red_packet","positions":[[5,0]]})";
  static constexpr const char* end = R"(,{"type":"freespin_end"},{"type":"bet_finish"})";

  int Boards() {
    int boards = 0;
    for (int i = 1; i <= 4; ++i) boards += Find(fmt::format("Machine/Board{}", i)) != nullptr;
    return boards;
  }
  AssertionResult BoardsBecome(int count) {
    return Until([&] { return Boards() == count; }, 120);
  }
  // The names on the reels of a column, from group to group.
  std::string Column(int column) {
    std::string names;
    // Only reels of boards now present are read: with three boards, Column(4) takes reels 4, 9 and
    // 14 and gives three groups; with one board it gives a single group.
    for (int reel = column; reel < Boards() * 5; reel += 5) {
      for (int row = 0; row < 3; ++row) names += Machine().GetSymbol(reel, row)->Name();
      names += " ";
    }
    return names;
  }
};

TEST_F(ThousandKitesTest, TheNinthEnvelopeBringsAThirdBoardWithWildsThatStand) {
  Visit("thousand_kites",
        fmt::format(R"({{"run":[{},{},{}]}})", Begin(2, 8), Game(Spin(packet), 1, 9), Game(Spin(end), 0, 9)));
  EXPECT_EQ(Boards(), 1);
  Await(Play(R"({"type":"red_packet","positions":[[0,0]]})"));
  EXPECT_FALSE(Find("Letters")) << "nothing counts them outside of free spins";
  Bet();
  ASSERT_TRUE(BoardsBecome(2));
  ASSERT_TRUE(Until([&] { return TextOf("Letters/Count") == "9"; }));
  EXPECT_TRUE(Find("Board2/Reel1/Strip/R/Look/Glow"));
  ASSERT_TRUE(BoardsBecome(3));
  EXPECT_FLOAT_EQ(Find("Machine/Board1")->LocalScale().x, 0.45f);
  EXPECT_EQ(Column(4), "WWW WWW WWW ");

  std::map<int, std::vector<int>> landed;  // by hundredths of a second since the first
  std::vector<Subscription> watched;
  double first = 0;
  for (const Ref<legacy::Reel>& each : Machine().Reels()) {
    watched.push_back(each->OnRenderFinalMove.Subscribe([&, reel = each->Index()] {
      if (landed.empty()) first = Time::Now();
      // Times are rounded to steps of five hundredths: 0.36 seconds times 20 is 7.2, rounded to 7,
      // and times 5 gives the key 35.
      landed[static_cast<int>(std::lround((Time::Now() - first) * 20)) * 5].push_back(reel);
    }));
  }
  ASSERT_TRUE(Comes("Boards"));
  ASSERT_TRUE(Until([&] { return Machine().Reels()[0]->IsSpinning(); }));
  EXPECT_FALSE(Find("Screen/Boards")) << "the banner hides the free game";
  ASSERT_TRUE(Until([&] { return !Machine().Reels()[3]->IsSpinning(); }));
  // The same column of the three boards lands together, 0.35 seconds after the one before. Reels
  // 4, 9 and 14 are absent from the map because their wilds stand still.
  EXPECT_THAT(
      landed,
      ElementsAre(Pair(0, UnorderedElementsAre(0, 5, 10)), Pair(35, UnorderedElementsAre(1, 6, 11)),
                  Pair(70, UnorderedElementsAre(2, 7, 12)), Pair(105, UnorderedElementsAre(3, 8, 13))));
  EXPECT_EQ(Column(4), "WWW WWW WWW ");
}

TEST_F(ThousandKitesTest, TheBoardsFoldOnlyAfterTheEndScreen) {
  Visit("thousand_kites", fmt::format(R"({{"run":[{},{}]}})", Begin(1, 13), Game(Spin(packet) + end, 0, 14)));
  const std::string entered = Column(4);
  Bet();
  ASSERT_TRUE(BoardsBecome(3));
  ASSERT_TRUE(Comes("FreeSpinEnd", 120));
  EXPECT_EQ(Boards(), 3);
  ASSERT_TRUE(Goes("FreeSpinEnd", 120));
  EXPECT_NEAR(SecondsOf([&] { return BoardsBecome(1); }), 2.8, 0.1);
  EXPECT_EQ(Column(4), entered);
  EXPECT_FALSE(Find("Letters"));
}

TEST_F(ThousandKitesTest, WhoComesBackFindsHisBoardsAndTheWildsWhereOtherSymbolsLay) {
  Visit("thousand_kites", fmt::format(R"({{"run":[{},{}]}})", Begin(1, 13), Game(Spin() + end, 0, 13)));
  Bet();
  ASSERT_TRUE(BoardsBecome(3));
  // Signing in again must rebuild three boards from the 13 envelopes, with wilds in the last
  // column where the results list A2, B3 and B4.
  SignIn();
  Enter("thousand_kites");
  EXPECT_EQ(Boards(), 3);
  EXPECT_EQ(Column(4), "WWW WWW WWW ");
  EXPECT_EQ(TextOf("Letters/Count"), "13");
}

}  // namespace

}  // namespace tidewheel::thousand_kites
