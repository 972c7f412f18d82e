/*
 * Plays a single free spin in which a 3x3 symbol fills reels 1 to 3 and the winning line crosses
 * it in row 2 only, then checks that the big frame comes.
 */
#include "tests/slots/titles/common/title.h"

namespace tidewheel::tower_of_hours {

namespace {

using namespace testing;

class BigFrameTest : public legacy::SampleTitleTest {};

TEST_F(BigFrameTest, ALineAcrossTheUpperRowOnlyFramesTheBigSymbolToo) {
  // The first result opens the free spins. In the second, the line's cells [1,2], [2,2] and [3,2]
  // touch only the _2 parts.
  Visit("tower_of_hours", R"({"run":[
      {"win":0,"bet_standard":10000,"events":[{"type":"spin","result":[["A1","B1","B2"],["A2","B1","B2"],
        ["A1","B1","B2"],["A2","B1","B2"],["A1","B1","B2"]]},{"type":"freespin_begin","times":1}],"game":{"freespins":1}},
      {"win":10000,"bet_standard":10000,"events":[{"type":"spin","win":10000,"lines":[[[0,2],[1,2],[2,2],[3,2]]],
        "result":[["A1","B1","A4"],["A4[3x3]_0","A4[3x3]_1","A4[3x3]_2"],["A4[3x3]_0","A4[3x3]_1","A4[3x3]_2"],
        ["A4[3x3]_0","A4[3x3]_1","A4[3x3]_2"],["A2","B1","B2"]]},{"type":"freespin_end"},{"type":"bet_finish"}],
        "game":{"freespins":0}}]})");
  Bet();
  EXPECT_TRUE(Comes("BigFrame/Frame", 30));
}

}  // namespace

}  // namespace tidewheel::tower_of_hours
