/*
 * Drives the awards window from outside: each test signs in, scripts what the server answers, then
 * presses objects by path and reads the texts that result. An answer must be scripted before the
 * press or wait that makes the client ask for it. Events sent with Tell reach the client without a
 * request. Later steps build on the window and the data that earlier ones left, so their order
 * matters.
 */
#include "account/current_user_info.h"
#include "engine/controls/button.h"
#include "engine/video/video_player.h"
#include "ranks/awards/featured_award_service.h"
#include "tests/ranks/ranks.h"
#include "video/video_replay_view_helper.h"

namespace tidewheel::ranks {
namespace {

using AwardsTest = RanksTest;

TEST_F(AwardsTest, TheStageShowsWhatTheChosenAwardHas) {
  SignIn();
  // The categories differ in what they lack: "Rich" has two entries, the second being the player
  // himself by his id, "Shiny" has four without order or name, and "Later" has none.
  Answer("custom_features", fmt::format(R"({{"type":"custom_feature","categories":[
    {{"name":"Rich","special_value":"most_coin","rank_items":[
      {{"order":1,"nickname":"Ann","coin":12500,"box":5000000000}}, {{"order":2,"user_id":{}}}]}},
    {{"name":"Shiny","special_value":"gem","rank_items":[{{"gems":6000000000}},{{}},{{}},{{}}]}},
    {{"name":"Later"}}],
    "hall_of_fame":[{{"name":"Old","rank_items":[{{"nickname":"Bo"}}]}},{{"name":"Empty"}}]}})",
                                        Get<account::CurrentUserInfo>().Id()));
  Press("awards/Awards");
  // 12500 coins are shortened, while five billion boxes are written out in full.
  EXPECT_EQ(TextOf("First/Facts/Coin/Text"), "12.5K");
  EXPECT_EQ(TextOf("First/Facts/Box/Text"), "5000000000");
  EXPECT_FALSE(Find("Podium/Third"));
  EXPECT_FALSE(Row("Entries/List", 0).FindChild("Own")->IsActive());
  EXPECT_TRUE(Row("Entries/List", 1).FindChild("Own")->IsActive());
  PressText("Shiny");
  EXPECT_EQ(TextOf("First/Facts/Gem/Text"), "6000000000");
  EXPECT_FALSE(Find("First/Facts/Box"));
  EXPECT_TRUE(Find("Podium/Third"));
  EXPECT_LE(Find("First/Facts/Gem/Text")->Size().x, 104) << "it has to fit its pedestal";
  EXPECT_THAT(Column("Entries/List", "Place/Disc/Number"), testing::Each("-")) << "none has a place";
  PressText("Later");
  EXPECT_TRUE(Find("Stage/ComingSoon"));
  EXPECT_FALSE(Find("Stage/Podium"));

  // Fame2 has a name but no entries and Fame3 has nothing at all; both have to read as coming
  // soon.
  Press("ToHall");
  EXPECT_THAT((std::vector{TextOf("Fame1/Title"), TextOf("Fame2/Title"), TextOf("Fame3/Title")}),
              ElementsAre("Old", "Coming soon!", "Coming soon!"));
  Press("FeaturedAwardWindow/Panel/Close");
  // The data outlives the closed window: even after this wait the next opening makes no second
  // call, and the first award is the chosen one again.
  Pass(150);
  Press("awards/Awards");
  EXPECT_EQ(TextOf("Podium/First/Name"), "Ann");
  EXPECT_EQ(Calls("custom_features").size(), 1);

  // The event carries no categories, so the known ones stay while the hall of fame is replaced.
  Tell(R"({"type":"featured_award_refresh","hall_of_fame":[{"name":"New","rank_items":[{}]}]})");
  EXPECT_THAT(Column("Awards/List", "Name"), ElementsAre("Rich", "Shiny", "Later"));
  EXPECT_FALSE(Find("Status/Empty"));
  Press("ToHall");
  EXPECT_EQ(TextOf("Fame1/Title"), "New");
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

TEST_F(AwardsTest, TheyFollowTheLanguageAtOnce) {
  SignIn();
  Press("awards/Awards");
  const std::vector<std::string> before = Column("Awards/List", "Name");
  // The answer is held back for 2, so the busy sign is checked while the request is still open;
  // Pass(3) then outlasts it.
  Server().Add({.on = "custom_features", .delay = 2});
  Await(Get<account::CurrentUserInfo>().UpdateLocale("zh-CN"));
  EXPECT_FALSE(Get<net::SystemStatus>().IsBusy().First().Value()) << "he has awards to look at";
  Pass(3);
  const std::vector<std::string> now = Column("Awards/List", "Name");
  EXPECT_EQ(now.size(), before.size());
  EXPECT_NE(now, before);
}

TEST_F(AwardsTest, NewerOnesThatOvertakeAnAnswerAreAskedForAgain) {
  SignIn();
  // The event arrives while the first answer is still awaited. The task may complete only after a
  // second request, hence the two calls.
  Server().Add({.on = "custom_features", .late = 1});
  const Task<bool> ready = Get<FeaturedAwardService>().GetDataReadyAsync();
  Tell(R"({"type":"featured_award_refresh"})");
  Await(ready);
  EXPECT_EQ(Calls("custom_features").size(), 2);
}

TEST_F(AwardsTest, TheChosenEntrysFilmPlaysButNotBehindTheHallOfFame) {
  SignIn();
  // One refusal is scripted, so Retry gets through to the server's own awards, which have films.
  Answer("custom_features", "", 422);
  Press("awards/Awards");
  Press("Failed/Retry");
  const VideoPlayer& player = *Find("Player/Display")->Get<VideoPlayer>();
  // The film has to be past 2 first; a position below 1 right after the press then shows that
  // playing began anew.
  ASSERT_TRUE(Until([&] { return player.Position() > 2; }));
  Row("Entries/List", 1).Get<Button>()->Clicked().Raise();
  EXPECT_LT(player.Position(), 1);
  EXPECT_TRUE(Row("Entries/List", 1).FindChild("Chosen")->IsActive());
  EXPECT_FALSE(Row("Entries/List", 0).FindChild("Chosen")->IsActive());
  ASSERT_TRUE(Until([&] { return player.IsPlaying(); }));
  Press("ToHall");
  EXPECT_FALSE(player.IsPlaying());
  Press("ToAwards");
  EXPECT_TRUE(Until([&] { return player.IsPlaying(); }, 2));

  // Nor behind another film, though the awards are told anew.
  Get<video::VideoReplayViewHelper>().PlayRemoteVideo(
      video::UploadedVideoReplay{.url = "http://127.0.0.1:1/"});
  Pass(0.5);
  EXPECT_FALSE(player.IsPlaying());
  // New award data must not start the stage's film while another one is being shown.
  Get<FeaturedAwardService>().Renew();
  Pass(1);
  EXPECT_FALSE(player.IsPlaying());
}

TEST_F(AwardsTest, AFilmThatIsGoneSaysSoUnlessHeHasChosenSomethingElse) {
  SignIn();
  Answer("custom_features", fmt::format(R"({{"type":"custom_feature","categories":[
    {{"name":"Best","can_replay":true,"rank_items":[{{"url":"{}/api/v2/film"}}]}},
    {{"name":"Rich","rank_items":[{{"coin":5}}]}}]}})",
                                        Server().Url()));
  Server().Add({.on = "film", .times = 2, .answer = 404});
  Press("awards/Awards");
  ASSERT_TRUE(Comes(R"({"text":"This replay can no longer be played."})", 5));
  Press("Buttons/Ok");
  EXPECT_FALSE(Find("Stage/Replay"));

  // In the first round one refusal comes at once and one after 2; in the second both take 2.
  // Pass(5) outlasts even two such waits in turn, 4 together. By then "Rich" has been chosen, so
  // its podium has to stand without a dialog over it.
  for (double untilItFails : {0, 2}) {
    for (double delay : {untilItFails, 2.}) Server().Add({.on = "film", .delay = delay, .answer = 404});
    PressText("Best");
    PressText("Rich");
    Pass(5);
    EXPECT_FALSE(Find("DialogWindow")) << untilItFails;
    EXPECT_TRUE(Find("Stage/Podium")) << untilItFails;
  }
}

}  // namespace
}  // namespace tidewheel::ranks
