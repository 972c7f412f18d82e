/*
 * Tests the window in which a player watches an uploaded replay, and the rankings that such
 * replays come from. Most tests open a film from the test's server by Open, then work the controls
 * by taps and drags and read the player's state, picture or texts. Server rules added along the
 * way make a download fail, stall or vanish. The film "tone" lasts ten seconds, and its colours
 * tell which part is shown.
 */
#include "core/time/server_time.h"
#include "tests/video/films.h"
#include "video/rank_manager.h"

namespace tidewheel::video {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class WatchingTest : public FilmsTest {
 protected:
  void SetUp() override { SignIn(); }
  // The second gives the film time to load and start. Nothing is checked here, as some tests open
  // films that must not play.
  void Open(UploadedVideoReplay replay) {
    Get<VideoReplayViewHelper>().PlayRemoteVideo(replay);
    Pass(1);
  }
  // Of its width, at the height of its middle.
  void Drag(const char* object, float part) {
    // The rect is left, top, width and height. With a left of 100, a width of 400 and a part of
    // 0.75 the drag ends at 100 + 300 = 400.
    const Json rect =
        Do(fmt::format(R"({{"do":"tree","under":{{"path":"{}"}}}})", object))["objects"][0]["rect"];
    Do(fmt::format(R"({{"do":"drag","on":{{"path":"{}"}},"to":[{},{}]}})", object,
                   rect[0].Real() + rect[2].Real() * part, rect[1].Real() + rect[3].Real() / 2));
  }
  void Share() {
    // The bar hides while a film plays, and a tap on what isn't shown would fail the test.
    if (!Find("Bar/Share")) Find("Player")->Get<VideoPlayerPanel>()->PlayVideo();
    Tap("Bar/Share");
    Confirm();
  }
  const std::vector<std::string>& Shared() { return Get<shell::SimulatedShareSheet>().shared; }
};

TEST_F(WatchingTest, AFilmOfTheWebIsSoughtAndStaysAsItWas) {
  Open({.url = UrlOf("tone")});
  ASSERT_TRUE(IsPlaying());
  EXPECT_EQ(TextOf("Bar/Total"), "00:10");
  Tap("Controls/Play");
  // Three quarters of ten seconds are 7.5, which the bar shows as 00:07. The picture must follow
  // although the film is paused.
  Drag("Bar/Slider", 0.75f);
  Pass(5);
  EXPECT_FALSE(Player().IsPlaying());
  EXPECT_EQ(TextOf("Bar/Elapsed"), "00:07") << "the controls stay while it is paused";
  EXPECT_GT(Player().Picture()->rgba[1], 200) << "green";

  Tap("Controls/Play");
  Drag("Bar/Slider", 0.1f);
  Pass(0.5);
  EXPECT_TRUE(Player().IsPlaying());
  EXPECT_GT(Player().Picture()->rgba[0], 200) << "red";
  EXPECT_TRUE(Goes("Player/Controls", 3));

  const double before = Player().Position();
  Drag("Player/TapArea", 0.6f);
  // The drag over the picture seeks as well, by more than a second.
  EXPECT_GT(Player().Position(), before + 1);
  EXPECT_TRUE(Player().IsPlaying());
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

TEST_F(WatchingTest, TheGameIsAsLoudAsBeforeWhicheverWindowClosesFirst) {
  Get<AudioManager>().SetMasterVolume(0.8f);
  // Closes the two windows in either order: `first`, then the other one, 1 - first.
  for (size_t first : {0, 1}) {
    Open({.url = UrlOf("tone")});
    Open({.url = UrlOf("tone")});
    std::vector<Object*> windows = World::Get().ActiveScene().Roots();
    std::erase_if(windows, [](Object* each) { return !each->Get<VideoWindow>(); });
    ASSERT_EQ(windows.size(), 2);
    EXPECT_EQ(
        std::ranges::count_if(
            windows, [](Object* each) { return each->GetAllInChildren<VideoPlayer>()[0]->IsPlaying(); }),
        1);
    windows[first]->DestroyNow();
    // One window is still open, so the game stays quiet. The second window must not have taken 0.1
    // for the volume to return to.
    EXPECT_EQ(Get<AudioManager>().MasterVolume(), 0.1f);
    windows[1 - first]->DestroyNow();
    EXPECT_EQ(Get<AudioManager>().MasterVolume(), 0.8f);
  }
}

TEST_F(WatchingTest, AFilmThatIsGoneSaysSo) {
  Open({.url = UrlOf("none")});
  EXPECT_TRUE(Comes(R"({"text":"This replay can no longer be played."})", 5));
  EXPECT_FALSE(Find("VideoWindow"));
}

TEST_F(WatchingTest, AFilmThatFailsOnceCanBeTriedAgain) {
  // The rule covers two requests; a try after those gets the film.
  Server().Add({.on = "tone.mp4", .times = 2, .answer = 503});
  Open({.url = UrlOf("tone")});
  ASSERT_TRUE(Comes(R"({"text":"This replay can't be played right now."})", 5));
  Confirm();
  EXPECT_TRUE(IsPlaying());
}

TEST_F(WatchingTest, TheServerCannotNameAFileOfThisDevice) {
  Open({.url = FileAddress("tests/engine/video/tone.mp4")});
  EXPECT_FALSE(IsPlaying());
  EXPECT_FALSE(Find("Bar/Share"));
}

TEST_F(WatchingTest, AFilmIsDownloadedOnceForSharingWhereThereIsRoom) {
  const Folder cache = Get<AppFolders>().cache.Within("SocialShareCache");
  Open({.url = UrlOf("tone")});
  Do(R"({"do":"phone","set":"gallery","to":{"isAllowed":false}})");
  Do(R"({"do":"phone","set":"disk","to":{"freeMegabytes":50}})");
  Share();
  EXPECT_TRUE(Shows("There is not enough room on your device."));
  Confirm();
  // The free room is the same as before, but now the cache holds a megabyte that can make way. The
  // attempt therefore gets past the check for room and fails by the 404 instead.
  cache.Write("old.mp4", std::string(1 << 20, 'x'));
  Do(R"({"do":"phone","set":"disk","to":{"freeMegabytes":50}})");
  Server().Add({.on = "tone.mp4", .answer = 404});
  Share();
  EXPECT_TRUE(Shows("Download failed"));
  Confirm();
  // Keeps the download running while the panel is closed; that must bring neither a message nor a
  // shared file.
  Server().Add({.on = "tone.mp4", .delay = 60});
  Share();
  Press("SharePanel/Panel/Close");
  EXPECT_FALSE(Find("DialogWindow"));
  EXPECT_THAT(Shared(), IsEmpty());

  Share();
  const std::string name = ComputeHash(UrlOf("tone")) + ".mp4";
  EXPECT_THAT(cache.List(), ElementsAre(name)) << "whether or not his photos take it, too";
  // A second download would meet this 404, so the share that follows has to use the cached file.
  Server().Add({.on = "tone.mp4", .answer = 404});
  Share();
  EXPECT_THAT(Shared(), ElementsAre(cache.PathOf(name), cache.PathOf(name)));
  // The MD5 of "abc" in capitals. Cached films are named by this hash, so another form of it would
  // miss those already there.
  EXPECT_EQ(ComputeHash("abc"), "900150983CD24FB0D6963F7D28E17F72");
}

TEST_F(WatchingTest, ARankedFilmTellsOfItsTimeAndItsBadges) {
  Get<net::ServerSettings>().SetCurrentRegion(net::Region::Cn);
  // The plain address leads to a damaged film, so that it plays shows that this region takes
  // cn_url. Of the 5400 seconds, an hour and a half, the hint counts whole hours: 1.
  Get<VideoReplayViewHelper>().PlayRemoteVideo(RankInfo{.date = "2026-03-01",
                                                        .expire_at = Get<core::ServerTime>().Now() + 5400,
                                                        .url = UrlOf("damaged"),
                                                        .cn_url = UrlOf("tone"),
                                                        .nickname = "<b>Ann",
                                                        .labels = {{"game_rank", "harbor_2", 5}}});
  Pass(1);
  EXPECT_TRUE(IsPlaying());
  EXPECT_EQ(TextOf("Panel/Owner/Name"), "<b>Ann");
  EXPECT_EQ(TextOf("Validity/Hint"), "Uploaded on 2026-03-01, ranked for 1 more hours");
  Tap("Badges/Label");
  EXPECT_TRUE(Comes(R"({"text":"High rollers' ranking: No. 5"})", 1));
}

TEST_F(WatchingTest, RankingsAreKeptForAMinuteAndTellTheirLeaders) {
  RankManager& ranks = Get<RankManager>();
  std::vector<size_t> leaders;
  Subscription watching = ranks.ObserveTopRanks("g").Subscribe(
      [&](const std::vector<RankInfo>& top) { leaders.push_back(top.size()); });

  Answer("videos", R"({"type":"render_videos_rank","ranks":[]})");
  // An empty ranking isn't kept: the next request goes to the server, which makes the two calls
  // counted below.
  EXPECT_THAT(*Await(ranks.GetRanks("g").GetAsync()), IsEmpty());
  Answer("videos", R"({"type":"render_videos_rank","ranks":[{"videos":[{}]}, {"personal":{"id":0}},
                       {"videos":[{},{},{},{}],"personal":{"id":8}}]})");
  ranks.GetRanks("g").GetAsync().Forget();
  Pass(10);
  const auto kept = ranks.GetRanks("g").GetAsync();
  ASSERT_FALSE(kept.IsRunning());
  EXPECT_EQ(FindUserRankList(*kept.Value()), 1);
  EXPECT_EQ(Calls("videos").size(), 2);
  // With the ten seconds before, 61 have passed since the answer, so the server is asked a third
  // time.
  Pass(51);
  Await(ranks.GetRanks("g").GetAsync());
  EXPECT_EQ(Calls("videos").size(), 3);

  Await(Play(
      R"({"type":"render_lobby_rank","data":{}}, {"type":"render_lobby_rank","data":{"g":[{}],"h":[]}})"));
  // The leaders stop at three though the answer had five videos; the lobby's event then brings
  // one. The empty answers told the observer nothing.
  EXPECT_THAT(leaders, ElementsAre(3, 1));
}

}  // namespace

}  // namespace tidewheel::video
