/*
 * Checks what a win looks and sounds like depending on its size: the sound level, the large show
 * and its length, and how the win's sound and the music take turns. The plain calculations are
 * called directly, while the shows are played as whole bets on the bars with the loop moving time
 * on.
 */
#include "engine/animate/animator.h"
#include "slots/framework/wins/jackpot_meters.h"
#include "slots/framework/wins/render_win_manager.h"
#include "tests/slots/framework/bars.h"

namespace tidewheel::slots {
namespace {

TEST(RenderWinManager, LouderForLargerWins) {
  std::string levels;
  for (double ratio : {0.5, 1.0, 1.5, 6.0, 6.5, 10.0, 10.5, 20.0, 20.5, 40.0, 40.5}) {
    levels += std::to_string(RenderWinManager::GetLevel(ratio));
  }
  EXPECT_EQ(levels, "11223344556");
}

TEST(JackpotValueSetter, NeverOverflows) {
  auto value = &JackpotValueSetter::CalculateWithCheckOverflow;
  EXPECT_EQ(value(1'000'000, 500), 500'000'000);
  EXPECT_EQ(value(0, 500), 0);
  // Twice 2^62 is one more than an int64_t can hold, so a fixed large number is returned in place
  // of the product.
  EXPECT_EQ(value(int64_t{1} << 62, 2), 8'888'888'888'888'888'888);
}

// By how many times the bet is won: above 20 and above 40.
TEST_F(BarsTest, TheLargerTheWinTheLongerItsShow) {
  // The limits themselves still belong below: exactly 20 times has no show and takes 1 second,
  // while 20.001 times has the Big one and takes 20.5.
  struct {
    int64_t win;  // at a bet of a million
    const char* show;
    double seconds;
  } cases[] = {{20'000'000, "", 1},
               {20'001'000, "Big", 20.5},
               {40'000'000, "Big", 23.5},
               {40'001'000, "Mega", 26.5},
               {100'000'000, "Mega", 32.5}};
  Json batch = Json::Array();
  for (auto& c : cases) {
    // The size is read before the result is added, so the ids run from 5 on.
    batch.Append(Json::Object({{"id", 5 + batch.Size()},
                               {"win", c.win},
                               {"events", Json::Parse(R"([{"type":"score"},{"type":"bet_finish"}])")}}));
  }
  SitDown(R"("coin":1000000)", batch.Write().c_str());
  for (auto& c : cases) {
    double begun = Time::Now();
    Of<GameManager>().StartBet();
    loop.Advance(0.5);
    Object* show = world.FindByName("SuperWin");
    EXPECT_EQ(show ? show->Get<Animator>()->State() : "", c.show) << c.win;
    ASSERT_TRUE(Until([this] { return !IsBetting(); }));
    EXPECT_NEAR(Time::Now() - begun, c.seconds, 0.2) << c.win;
    // The bet is 10,000, a hundredth of the standard one.
    EXPECT_EQ(Of<GameDataSource>().Win(), c.win / 100);
  }
}

class WinSoundTest : public BarsTest {
 protected:
  WinSoundTest() {
    audio.AddGroup({.name = "music", .files = {"music"}, .loops = true, .isMusic = true});
    // The win's sound loops, so it goes on after the bet until something stops it.
    audio.AddGroup({.name = "w002", .files = {"win"}, .loops = true});
    audio.AddEvent("bgm_fade_out", {{.kind = SoundAction::Kind::Fade, .volume = 0}});
    audio.AddEvent("bgm_fade_in", {{.kind = SoundAction::Kind::Fade, .volume = 1}});
  }
  // The volume of what is to be heard now.
  float VolumeOf(const std::string& group) {
    // Time for the fades to take effect. Of several sounds of the group still playing, the last
    // one started counts, and 0 means that none is heard.
    loop.Advance(0.1);
    float volume = 0;
    for (const SilentSpeaker::Played& each : speaker.played) {
      if (each.sound == group && !each.isStopped) volume = each.volume;
    }
    return volume;
  }
};

// The sound of a win takes the place of the music until the next spin, or until the player goes.
TEST_F(WinSoundTest, AWinSoundGivesTheMusicBack) {
  SitDown(R"("coin":1000000)",
          R"([{"id":5,"win":3000000,"events":[{"type":"spin"},{"type":"score"},{"type":"bet_finish"}]},
                                   {"id":6,"win":3000000,"events":[{"type":"spin"},{"type":"score"},{"type":"bet_finish"}]}])");
  audio.PlaySound("music");
  EXPECT_EQ(VolumeOf("music"), 1);
  auto win = [this] {
    Of<GameManager>().StartBet();
    ASSERT_TRUE(Until([this] { return !IsBetting(); }));
    EXPECT_EQ(VolumeOf("music"), 0);
    EXPECT_EQ(VolumeOf("w002"), 1);
  };
  win();
  // The second win starts while the sound of the first still plays, and the music must come back
  // all the same.
  win();
  world.LoadAlone("Elsewhere", world.MakeTemplate("Elsewhere"));
  EXPECT_EQ(VolumeOf("music"), 1);
  EXPECT_EQ(VolumeOf("w002"), 0);
}

}  // namespace
}  // namespace tidewheel::slots
