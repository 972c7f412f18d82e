/*
 * Tests the clips of wins that the server pushes as display_short_video events. Push plays such an
 * event and waits until it has been handled; Next then waits for the window ShortVideo and times
 * its stay by the game's clock. Between them the tests change the disk, the focus, a setting or a
 * recording to see which clips wait and which are dropped. The last ones follow a tap into the
 * full view, and the variant that fills the screen.
 */
#include "account/current_user_info.h"
#include "account/settings/broadcast_settings.h"
#include "core/screen/layer_sorter.h"
#include "core/sound/vibrate_manager.h"
#include "tests/video/films.h"
#include "video/recording/video_recording_manager.h"

namespace tidewheel::video {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class ShortsTest : public FilmsTest {
 protected:
  void SetUp() override { SignIn(); }
  // `more` lands just before the closing brace, so it must begin with a comma. It may repeat a
  // key: a second user_id follows the default one, and the test of his own win needs the later one
  // to count.
  std::string Clip(int id, const std::string& film, const std::string& more = "") {
    return fmt::format(
        R"({{"video_id":{0},"url":"{1}","full_video_url":"{1}","cn_url":"","game_name":"lucky_harbor",
        "nickname":"No. {0}","avatar":"1","ratio":25,"win":250000,"user_id":5000000000{2}}})",
        id, UrlOf(film), more);
  }
  void Push(const std::string& clips) {
    Await(Play(R"({"type":"display_short_video","videos":[)" + clips + "]}"));
  }
  // Whose shows next, and for how many whole seconds.
  std::string Next() {
    // The name is read before the wait, as the window is gone after it. The stay is rounded, so
    // 4.8 seconds read as "5".
    if (!Comes("ShortVideo", 20)) return "none";
    const std::string name = TextOf("Hint/Owner/Name");
    const double began = Time::Real();
    EXPECT_TRUE(Goes("ShortVideo"));
    return fmt::format("{} for {:.0f}", name, Time::Real() - began);
  }
  std::vector<std::string> Cached() { return Get<AppFolders>().cache.Within("ShortVideoCache").List(); }
};

TEST_F(ShortsTest, ThreeWaitAndShowInTurnWhateverBecomesOfOne) {
  Push(Clip(1, "tone") + "," + Clip(2, "damaged") + "," + Clip(3, "tone") + "," + Clip(4, "tone"));
  // A braced list is evaluated from left to right, so the four calls run in order. The damaged
  // film gives up its turn at once, and the fourth clip found three waiting and was dropped.
  EXPECT_THAT((std::array{Next(), Next(), Next(), Next()}),
              ElementsAre("No. 1 for 5", "No. 2 for 0", "No. 3 for 5", "none"));
  Push(Clip(5, "tone"));
  ASSERT_TRUE(Until([&] { return IsPlaying(); }));
  EXPECT_EQ(TextOf("Popup/Multiple"), "×25.0");
  EXPECT_EQ(TextOf("Hint/Win"), "250K");
  EXPECT_TRUE(Player().IsMuted());

  Push(Clip(6, "tone", R"(,"full_screen_win":true)"));  // not over a game that he has entered meanwhile
  Enter("lucky_harbor");
  EXPECT_EQ(Next(), "No. 6 for 5");
  EXPECT_THAT(Cached(), IsEmpty());
}

TEST_F(ShortsTest, NoneShowsUnwantedUnseenOrWithoutRoom) {
  Do(R"({"do":"phone","set":"disk","to":{"freeMegabytes":100}})");
  Push(Clip(1, "tone"));
  // The room is back before anything is awaited, so clip 1 must have been dropped on arrival, not
  // put off.
  Do(R"({"do":"phone","set":"disk","to":{}})");
  Push(R"({"video_id":2,"url":"file:///etc/hostname"})");
  World::Get().SendFocused(false);
  Push(Clip(3, "tone") + "," + Clip(4, "tone"));
  EXPECT_EQ(Next(), "none");
  World::Get().SendFocused(true);
  EXPECT_EQ(Next(), "No. 3 for 5");
  Get<account::BroadcastSettings>().SetSystemBroadcastEnabled(false);
  // No. 4 was still waiting when the setting went off, so the setting also holds for clips that
  // have already arrived.
  EXPECT_EQ(Next(), "none");
  EXPECT_THAT(Cached(), IsEmpty());
}

TEST_F(ShortsTest, NoneIsOfHisOwnWinOrGetsIntoHisFilm) {
  const std::string own = fmt::format(R"(,"user_id":{})", Get<account::CurrentUserInfo>().Id());
  auto& recordings = Get<VideoRecordingManager>();
  recordings.SetIsEnabled(true);
  recordings.StartRecording();
  Push(Clip(1, "tone", own) + "," + Clip(2, "tone"));
  EXPECT_FALSE(Comes("ShortVideo", 1));
  recordings.StopRecordingAsync(nullptr).Forget();
  EXPECT_EQ(Next(), "No. 2 for 5");
}

TEST_F(ShortsTest, ATapPlaysAllOfItAndTheClipCanBeShared) {
  Push(Clip(1, "tone"));
  ASSERT_TRUE(Until([&] { return IsPlaying(); }));
  EXPECT_EQ(core::Utils::LayerSorter().CanvasCount(), 0) << "it holds up no game";
  Tap("Popup/Watch");
  EXPECT_EQ(core::Utils::LayerSorter().CanvasCount(), 1);
  // The film lasts ten seconds, so eleven reach its end.
  Pass(11);
  EXPECT_TRUE(Player().IsFinished());
  EXPECT_FALSE(Player().IsMuted());
  Tap("Bar/Share");
  Confirm();
  EXPECT_THAT(Get<shell::SimulatedShareSheet>().shared,
              ElementsAre(testing::EndsWith("ShortVideoCache/1.mp4")));
  Tap("Full/Close");
  EXPECT_TRUE(Goes("ShortVideo", 1));
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

TEST_F(ShortsTest, OnlyAllOfItPausesTheFilmThatHeWatches) {
  Get<VideoReplayViewHelper>().PlayRemoteVideo(UploadedVideoReplay{.url = UrlOf("tone")});
  ASSERT_TRUE(Until([&] { return IsPlaying(); }));
  // Taken before the clip comes, so it still means the first film's player when there are two.
  const VideoPlayer& watched = Player();
  Push(Clip(1, "tone"));
  ASSERT_TRUE(Comes("ShortVideo"));
  Pass(1);
  EXPECT_TRUE(watched.IsPlaying());
  Tap("Popup/Watch");
  EXPECT_FALSE(watched.IsPlaying());
  EXPECT_TRUE(Until([&] { return Find("ShortVideo")->GetInChildren<VideoPlayer>()->IsPlaying(); }));
}

TEST_F(ShortsTest, ASuperWinTakesTheScreenUntilItsFilmHasEnded) {
  Push(Clip(1, "tone", R"(,"full_screen_win":true,"messages":{"en":"Wow","zh-CN":"哇"})"));
  ASSERT_TRUE(Comes("SuperWinVideo"));
  const double began = Time::Real();
  EXPECT_FALSE(Find("SuperWinVideo/Close"));
  EXPECT_TRUE(Comes("SuperWinVideo/Close", 1.1));
  Pass(8);
  EXPECT_TRUE(IsPlaying() && Shows("Wow"));
  ASSERT_TRUE(Goes("SuperWinVideo"));
  // Ten of these seconds are the film itself; with the rest that makes 15.6, so 15.3 to 15.9 pass.
  EXPECT_NEAR(Time::Real() - began, 3 + 10 + 2 + 0.6, 0.3);
  EXPECT_EQ(Get<core::SimulatedVibrator>().times, 3);
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

}  // namespace

}  // namespace tidewheel::video
