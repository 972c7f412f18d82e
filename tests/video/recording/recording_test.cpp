/*
 * Checks which films stay on the device after recording, signing in again, changing the player or
 * leaving a game. Record adds finished replays, while the tests of unfinished ones start the
 * recording themselves. Kept shows the list and Files what lies on the disk, and the two have to
 * agree.
 */
#include "engine/platform/own_key.h"
#include "tests/video/recording/replays.h"
#include "video/recording/game_recording_manager.h"

namespace tidewheel::video {
namespace {

using testing::IsEmpty;

// On a small screen, since every picture has to be drawn.
class RecordingTest : public ReplaysTest {
 protected:
  RecordingTest() { width = 320, height = 180; }
  // A further SignIn within a test therefore stands for a restart by the same player.
  void SetUp() override { SignIn(); }
};

TEST(FilmSize, FollowsTheScreen) {
  struct {
    Vector2 screen;
    int width, height;
  } cases[] = {{{1920, 1080}, 852, 480}, {{2340, 1080}, 852, 392}, {{1080, 1920}, 480, 852}};
  // The longer side becomes 852 and the other follows the screen: 1080 * 852 / 2340 is about 393,
  // for which 392 is expected.
  for (auto& c : cases) {
    const FilmFormat format = FormatFor(c.screen);
    EXPECT_EQ(std::pair(format.width, format.height), std::pair(c.width, c.height));
  }
}

TEST_F(RecordingTest, TheBestStayAndAKillLeavesNothing) {
  for (double ratio : {12, 30, 11, 70, 80, 65}) Record(ratio);
  EXPECT_EQ(Kept(), "65 80 70! ");
  const std::vector<std::string> files = Files();
  // A film and a thumbnail for each of the three replays that stayed.
  EXPECT_EQ(files.size(), 6);

  Get<VideoRecordingManager>().StartRecording();
  Pass(0.2);
  const Folder data = Get<AppFolders>().data;
  std::vector<std::string> running;
  // This needs both lists in ascending order. What remains is the file of the recording under way.
  std::ranges::set_difference(Files(), files, std::back_inserter(running));
  ASSERT_EQ(running.size(), 1);
  // Runs during the next SignIn and leaves a broken file in place of the unfinished film, which
  // must then be cleared away.
  installMore = [&](Container&) { data.Write(running[0], "as a kill would have left it"); };
  SignIn();
  EXPECT_EQ(Kept(), "65 80 70! ");
  EXPECT_EQ(Files(), files);
}

TEST_F(RecordingTest, OnlySoManyAreKeptForTheirSizeAndUploadsTakeNoPart) {
  auto& settings =
      const_cast<slots::GameCommonDataSource::RawData&>(Get<slots::GameCommonDataSource>().Data());
  settings.force_save_count = 1;
  for (double ratio : {90, 60, 61, 62}) Record(ratio);
  EXPECT_EQ(Kept(), "62 61! 90 ");
  // Recording the 5 pushes out 61, and from here on the 5 counts as being uploaded. The two films
  // of another game then push out none of these.
  Record(5)->uploadPercent = 0;
  EXPECT_EQ(Kept(), "5 62! 90 ");
  Record(1, "another");
  Record(2, "another");
  EXPECT_EQ(Kept(), "2 1 5 62! 90 ");
}

TEST_F(RecordingTest, WhatIsLostOrUnreadableIsNotListed) {
  Record(20);
  DeleteFile(Record(30)->ThumbnailPath);
  SignIn();
  EXPECT_EQ(Kept(), "20 ");
  // Cut-off JSON under this player's key must give an empty list and not an error.
  Get<Preferences>().SetText(fmt::format("___video_replays_{}", Get<account::CurrentUserInfo>().Id()), "[{");
  SignIn();
  EXPECT_EQ(Kept(), "");
}

TEST_F(RecordingTest, APlayerOfAnotherServerWithHisNumberHasFilmsOfHisOwn) {
  auto listed = [this] {
    return MakeOwned<VideoLocalManager>(Get<account::CurrentUserInfo>(), Get<Preferences>(),
                                        Get<slots::GameCommonDataSource>())
        ->Replays()
        .Current()
        .size();
  };
  const std::string player = PlayerIn(Get<Preferences>());
  Record(20);
  // His own name comes last, which shows that the change of player did not cost him his film.
  for (auto [name, films] : {std::pair("elsewhere/" + std::to_string(Me()), 0), {player, 1}}) {
    SetPlayer(Get<Preferences>(), name);
    EXPECT_EQ(listed(), films) << name;
  }
}

TEST_F(RecordingTest, AGameThatNeverStopsWinsNothingOrIsLeftKeepsNothing) {
  Enter("lucky_harbor");
  auto& recordings = Get<VideoRecordingManager>();
  auto& session = Get<GameRecordingManager>();
  session.StartRecordingOrResetTimeOutChecking();
  World::Get().SendPaused(true);  // takes no pictures
  Pass(120);
  // Starts the time-out afresh: 179 seconds later the recording still runs, though 299 have passed
  // in all, and at 181 it has ended.
  session.StartRecordingOrResetTimeOutChecking();
  Pass(179);
  EXPECT_TRUE(recordings.IsRecording());
  Pass(2);
  EXPECT_FALSE(recordings.IsRecording());
  EXPECT_EQ(Await(session.StopRecordingAsync(1, 30, 30)), nullptr);
  World::Get().SendPaused(false);

  session.StartRecordingOrResetTimeOutChecking();
  Pass(0.2);
  EXPECT_EQ(Await(session.StopRecordingAsync(1, 0, 0)), nullptr);

  session.StartRecordingOrResetTimeOutChecking();
  Pass(0.2);
  Tap("Leave");
  ASSERT_TRUE(Comes("TopBar"));
  EXPECT_FALSE(recordings.IsRecording());
  EXPECT_THAT(Files(), IsEmpty());

  Pass(2);
  Tap("Settings");
  Pass(1);
  Tap("Replay/Switch");
  // With replays switched off in the settings, a start must do nothing.
  recordings.StartRecording();
  EXPECT_FALSE(recordings.IsRecording());
}

}  // namespace

}  // namespace tidewheel::video
