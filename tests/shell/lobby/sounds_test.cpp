/*
 * Follows the sound from the lobby into a game and back out: the music loops until the game is
 * there, and leaving it plays one click.
 */
#include "tests/shell/lobby/game.h"

namespace tidewheel::shell {
namespace {

TEST_F(LobbyTest, IsHeardUntilAGameComes) {
  Open(R"("nodes":[{"name":"lucky_harbor","type":"game_entrance","parent":"root"}],
          "games":[{"name":"lucky_harbor","game_levels":[{"id":"l1","game_zone_id":"121","title":"Harbor","bets":[1000]}]}])",
       R"({"type":"sync_balance_values","coin":1000},)");
  auto& played = speaker.played;
  ASSERT_EQ(played.size(), 1u);
  EXPECT_EQ(played[0].sound, "lobby_music");
  EXPECT_TRUE(speaker.IsPlaying(0) && played[0].loops && played[0].volume > 0);

  TapText("Lucky Harbor");
  TapText("Harbor");
  ASSERT_TRUE(Comes("Game"));
  EXPECT_FALSE(speaker.IsPlaying(0));
  EXPECT_GT(played[0].end, 0.5) << "it isn't cut off";

  // The buttons of every scene are heard.
  loop.Advance(1);
  // Counted after the wait, so that sounds from entering the game aren't taken for that of the
  // button.
  size_t before = played.size();
  Tap("Leave");
  ASSERT_EQ(played.size(), before + 1);
  EXPECT_EQ(played.back().sound, "button_clicked");
}

}  // namespace
}  // namespace tidewheel::shell
