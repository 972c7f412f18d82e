/*
 * Plays a whole game on a machine made for the test until free spins come, and checks that the
 * night fades in with them and out again after them.
 */
#include "engine/ui/graphics/alpha_group.h"
#include "slots/framework/game_data_source.h"
#include "tests/whole_game.h"

namespace tidewheel::slots {
namespace {

using FreeSpinLightTest = WholeGameTest;

TEST_F(FreeSpinLightTest, NightFallsForTheFreeSpinsOnly) {
  // Three scatters give 2 free spins. The first two strips have just the 3 symbols that fill the
  // rows, so the third one decides: 3 of its 12 stops show the scatter, a quarter if all are
  // equally likely. The 50 spins below are then ample.
  WriteContent("server/games/lucky_harbor.json", R"({
    "order": 0, "node": {"type": "game_entrance", "parent": "loop_scroll_container"},
    "info": {"id": "13", "bet_type": "coin", "game_levels": [{"id": "1", "game_zone_id": "121", "bets": [10000]}]},
    "machine": {"rows": 3, "lines": ["11111"], "pays": {}, "scatter": "scatter", "free_spins": [0, 0, 0, 2, 2, 2],
                "strips": ["scatter bell gull", "scatter bell gull",
                           "scatter bell gull shell shell shell pearl pearl pearl pearl pearl pearl", "shell shell shell",
                           "shell shell shell"]}})");
  SignIn();
  Enter("lucky_harbor");
  const auto& night = *Find("Sky/Night")->Get<AlphaGroup>();
  const auto& game = Get<GameDataSource>();
  for (int spins = 0; spins < 50 && !game.IsInFree().Current(); ++spins) {
    EXPECT_EQ(night.GetAlpha(), 0);
    TapText("SPIN");
    Pass(1);
    // Either the free spins have begun or the button is back for the next try.
    ASSERT_TRUE(Until([&] { return game.IsInFree().Current() || Shows("SPIN"); }));
  }
  EXPECT_TRUE(Until([&] { return night.GetAlpha() == 1; }, 2));
  EXPECT_TRUE(Until([&] { return !game.IsInFree().Current(); }, 300));
  EXPECT_TRUE(Until([&] { return night.GetAlpha() == 0; }, 2));
  EXPECT_THAT(TakeErrors(), testing::IsEmpty());
}

}  // namespace
}  // namespace tidewheel::slots
