/*
 * Checks how a spin's result is read and how its amounts are turned into the player's. SpinResult
 * answers from the JSON whether the bet ends, whether free spins begin and how many bought rounds
 * are left. SpinResultProcessor then rewrites the events of such a result in place for the actual
 * bet. Amounts in the JSON are meant for a bet of 1,000,000.
 */
#include "slots/framework/spins/spin_result.h"

#include <gtest/gtest.h>

#include "slots/framework/spins/spin_result_processor.h"

namespace tidewheel::slots {
namespace {

SpinResult Parse(const char* text) { return SpinResult(Json::Parse(text)); }

// A bet ends with bet_finish, or with an initial_layout unless paid_re_free is set. Free spins
// begin when some are left and none is played, or by an event; free_respin counts only if no free
// spins are left. An offer alone gives no last rounds: paid_re_spin must be set too.
TEST(SpinResult, WhatABetGoesOnWith) {
  struct {
    const char* result;
    bool endsBet, beginsFree, canReSpin;
    int lastRounds;
  } cases[] = {
      {"{}", false, false, false, 0},
      {R"({"events":[{"type":"bet_finish"}]})", true, false, false, 0},
      {R"({"initial_layout":[["a"]]})", true, false, false, 0},
      {R"({"initial_layout":[["a"]],"paid_re_free":true})", false, false, false, 0},
      {R"({"game":{"freespins":3}})", false, true, false, 0},
      {R"({"game":{"freespins":3,"free_played":1}})", false, false, false, 0},
      {R"({"events":[{"type":"freespin_begin"}]})", false, true, false, 0},
      {R"({"events":[{"type":"free_respin"}],"game":{"free_played":8}})", false, true, false, 0},
      {R"({"events":[{"type":"free_respin"}],"game":{"freespins":2,"free_played":8}})", false, false, false,
       0},
      {R"({"re_spin_offer":{"rounds":2}})", false, false, true, 0},
      {R"({"re_spin_offer":{"rounds":2},"paid_re_spin":true})", false, false, true, 2},
      {R"({"events":[{"type":"respin_offer","last_rounds":3}],"paid_re_spin":true})", false, false, true, 3},
  };
  for (auto& c : cases) {
    SpinResult result = Parse(c.result);
    EXPECT_EQ(result.IsEndBet(), c.endsBet) << c.result;
    EXPECT_EQ(result.IsFreeSpinBegin(), c.beginsFree) << c.result;
    EXPECT_EQ(result.CanReSpin(), c.canReSpin) << c.result;
    EXPECT_EQ(result.ReSpinLastRounds(), c.lastRounds) << c.result;
  }
}

TEST(SpinResult, AmountsAtThePlayersBet) {
  SpinResult result = Parse(R"({"win":1234567})");
  // The ratio to the standard bet has three decimals: 1.234567 becomes 1.235.
  EXPECT_DOUBLE_EQ(result.PayRatio(), 1.235);
  // The real win is rounded to a whole number: 123.4567 gives 123, and 1.5 gives 2.
  EXPECT_EQ(result.GetRealWin(100, 1'234'567), 123);
  EXPECT_EQ(result.GetRealWin(1, 1'500'000), 2);
  result.SetWin(5);
  // The ratio stays with the win that came in the JSON, also after SetWin.
  EXPECT_DOUBLE_EQ(result.PayRatio(), 1.235);
}

// At twice the standard bet.
TEST(SpinResultProcessor, AmountsOfAllTitlesAndItsOwn) {
  // The main event gets the win of the whole result, 3 * 2 = 6, whatever it had itself. Amounts
  // are rounded before they are multiplied, so 2.6 becomes 3 and then 6, not 5. What isn't a
  // number, such as "much" or null, stays as it is, and so does a second red_packet.
  struct {
    const char *events, *processed;
  } cases[] = {
      {R"([{"type":"spin","slots_win":3,"win":1,"rounds":[{"win":2,"last_win":1},{}]}])",
       R"([{"type":"spin","slots_win":3,"win":6,"rounds":[{"win":4,"last_win":2},{}]}])"},
      {R"([{"type":"spin","last_win":3}])", R"([{"type":"spin","last_win":3,"win":6}])"},
      {R"([{"type":"red_packet","win":3},{"type":"red_packet","win":3}])",
       R"([{"type":"red_packet","win":6},{"type":"red_packet","win":3}])"},
      {R"([{"type":"spin","win":3.0,"rounds":{"win":1}}])",
       R"([{"type":"spin","win":6,"rounds":{"win":1}}])"},
      {R"([{"type":"spin","win":"3","rounds":[{"win":2.6},{"win":"much"}]}])",
       R"([{"type":"spin","win":6,"rounds":[{"win":6},{"win":"much"}]}])"},
      {R"([{"type":"freespin_end"}])", R"([{"type":"freespin_end","total_win":107}])"},
      {R"([{"type":"bonus_game","game_type":"three_wheel","paytable":[1,2]}])",
       R"([{"type":"bonus_game","game_type":"three_wheel","paytable":[2,4]}])"},
      {R"([{"type":"bonus_game","win":1},{"type":"bonus_game","game_type":"three_wheel","paytable":[1]},
           {"type":"bonus_game","game_type":"three_wheel","paytable":[2]},
           {"type":"bonus_game","game_type":"zava_picking","win":3}])",
       R"([{"type":"bonus_game","win":1},{"type":"bonus_game","game_type":"three_wheel","paytable":[2]},)"
       R"({"type":"bonus_game","game_type":"three_wheel","paytable":[4]},)"
       R"({"type":"bonus_game","game_type":"zava_picking","win":6}])"},
      {R"([{"type":"own","a":[{"b":1},{"c":1}]},{"type":"own","a":[{"b":2}]},{"type":"other","a":[{"b":1}]}])",
       R"([{"type":"own","a":[{"b":2},{"c":1}]},{"type":"own","a":[{"b":4}]},{"type":"other","a":[{"b":1}]}])"},
      {R"([{"type":"own","prizes":{"1":5,"12":7}}])", R"([{"type":"own","prizes":{"1":10,"12":14}}])"},
      {R"([{"type":"own","prizes":["3",null,2.6,"much"]}])",
       R"([{"type":"own","prizes":[6,null,6,"much"]}])"},
      {R"([{"type":"own","mixed":["3",500000.0,1.5]}])", R"([{"type":"own","mixed":["3",1000000,1.5]}])"},
  };
  SpinResultProcessor processor;
  // A way begins with the type of the event. The brackets go through arrays and, as the prizes by
  // number show, through objects too. Events of other types keep their amounts.
  for (const char* way : {"own.a[].b", "own.prizes[]"}) processor.Add(way);
  // Prizes added this way are treated with more care: 500000.0 is doubled, but "3" and 1.5 stay.
  processor.AddPrizes("own.mixed[]");
  for (auto& c : cases) {
    SpinResult result = Parse(R"({"win":3})");
    result.Data().Set("events", Json::Parse(c.events));
    // The 101 is what was won before: freespin_end gets a total_win of 101 + 6 = 107.
    processor.Process(result, 2'000'000, 101);
    EXPECT_EQ(result.Win(), 6);
    // The text is compared, so the order of the keys counts as well. A win that was not there
    // before comes last.
    EXPECT_EQ(result.Events().Write(), c.processed);
  }
}

}  // namespace
}  // namespace tidewheel::slots
