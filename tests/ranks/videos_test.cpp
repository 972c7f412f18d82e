/*
 * Checks the rankings of uploaded replays from two sides: the client's windows and tiles against
 * scripted lists, and the server's own scores, prizes and estimates by acting on its casino or
 * asking it directly. A scripted answer serves one request; when a test provokes another without
 * scripting it, the server's own lists come. The tests at the end spoil the answers behind the
 * rankings and awards windows one after another.
 */
#include "server/videos/videos.h"
#include "account/current_user_info.h"
#include "account/people/user_profile_window_factory.h"
#include "engine/draw/pictures.h"
#include "tests/ranks/ranks.h"
#include "tests/spoiled_answers.h"

namespace tidewheel::ranks {
namespace {

class VideoRanksTest : public RanksTest {
 protected:
  // Three lists; the player is in the second.
  void AnswerWithOwnPlace(int order) {
    // The lists differ in "personal": -1 in the first and nothing in the last mean that the player
    // isn't there, while id 0 in "Middle" counts as his. An order of 0 means that he has no place
    // yet, and then gap_hint tells how far he is.
    Answer("videos", fmt::format(R"({{"type":"render_videos_rank","ranks":[
      {{"title":"Low Bet","videos":[{{"order":1,"nickname":"Ann"}}],"personal":{{"id":-1}}}},
      {{"title":"Middle","videos":[{{"order":3,"nickname":"Bo","win":12500,"ratio":9.5,"club_id":7,"score":12}},
                                   {{"order":4,"nickname":"Cy","win":999,"ratio":120.7}}],
       "personal":{{"id":0,"order":{},"nickname":"Me","coin_prize":5000,"gap_hint":"3 to go"}}}},
      {{"title":"Top","videos":[{{"avatar":"4"}},{{"avatar":"2"}},{{"avatar":"9"}},{{"avatar":"1"}}]}}]}})",
                                 order));
  }
  void OpenWithOwnPlace(int order) {
    SignIn();
    AnswerWithOwnPlace(order);
    Press("rankings/Rankings");
  }
  // One that the player has just uploaded.
  void Film(const char* game, const char* level, double ratio) {
    // Works on the server's data without the client, so no event tells a window about it. The film
    // is entered first, and the prize is promised for what that returned.
    Server().Act(Me(), [&](server::Casino& casino) {
      const Json facts =
          Json::Object({{"game", game}, {"level", level}, {"win", 9'000'000}, {"ratio", ratio}});
      server::PromisePrize(casino, server::EnterVideo(casino, facts));
    });
  }
};

TEST_F(VideoRanksTest, TheWindowOpensWhereThePlayerStandsAndTheOtherTabsLeadThere) {
  OpenWithOwnPlace(5);
  EXPECT_THAT(Column("Ranks/List", "Who/Name"), ElementsAre("Bo", "Cy"));
  // Place 3 has no number on its disc, whereas place 4 does.
  EXPECT_THAT(Column("Ranks/List", "Place/Disc/Number"), ElementsAre("-", "4"));
  // 12500 becomes 12.5 with the unit K, and 999 stays whole without one. A ratio of 9.5 gets two
  // decimals, while 120.7 is rounded to a whole number.
  EXPECT_THAT(Column("Ranks/List", "Facts/Win/Number"), ElementsAre("12.5", "999"));
  EXPECT_THAT(Column("Ranks/List", "Facts/Win/Unit"), ElementsAre("K", ""));
  EXPECT_THAT(Column("Ranks/List", "Facts/Ratio"), ElementsAre("×9.50", "×121"));
  EXPECT_THAT(Column("Ranks/List", "Facts/Points/Score"), ElementsAre("12", "-"));
  EXPECT_TRUE(Row("Ranks/List", 0).FindChild("Who/Club")->IsActive());
  EXPECT_FALSE(Row("Ranks/List", 1).FindChild("Who/Club")->IsActive());

  // Each round starts in "Middle", where the player's own row is, and Hint/Go brings it back there
  // for the next. The tab's text has BET in capitals, unlike the title that was sent.
  for (const char* tab : {"Low BET", "Top"}) {
    EXPECT_EQ(TextOf("Own/Place/Disc/Number"), "5");
    EXPECT_EQ(TextOf("Own/Prizes/Coins"), "5K");
    PressText(tab);
    EXPECT_FALSE(Find("Personal/Own"));
    EXPECT_EQ(Find("Personal/Hint/Text")->Get<Text>()->GetText(),
              "You have a place in <color=#E4EA23>Middle</color>.");
    Press("Hint/Go");
    EXPECT_THAT(Column("Ranks/List", "Who/Name"), ElementsAre("Bo", "Cy"));
  }
  Press("RankWindowAll/Panel/Close");
  // The tile shows the first three faces of the last list, 4, 2 and 9 of its four.
  EXPECT_THAT(Faces("rankings/Rankings"), ElementsAre(4, 2, 9));
  Press("rankings/Rankings");
  EXPECT_EQ(TextOf("Own/Who/Name"), "Me");
  // Opening the window again uses the lists that it already has.
  EXPECT_EQ(Calls("videos").size(), 1);
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

TEST_F(VideoRanksTest, AnOpenWindowAsksAgainWhenTheRankingsHaveChanged) {
  OpenWithOwnPlace(5);
  // News of an upload makes the lists outdated. The second request isn't scripted, so the server's
  // own lists replace the made-up ones and "Middle" is gone.
  Tell(R"({"type":"render_upload_video","new_video":{"id":1}})");
  Pass(1);
  EXPECT_EQ(Calls("videos").size(), 2);
  EXPECT_FALSE(Shows("Middle"));
}

TEST_F(VideoRanksTest, AnOpenWindowKeepsItsListsWhenTheServerRefusesNewerOnes) {
  OpenWithOwnPlace(5);
  // Scripted after the window has its lists, so that the refusal meets the renewal and not the
  // first request.
  Answer("videos", "", 422);
  Tell(R"({"type":"render_upload_video","new_video":{"id":1}})");
  EXPECT_EQ(Calls("videos").size(), 2);
  EXPECT_FALSE(Find("Failed/Retry"));
  PressText("Low BET");
  EXPECT_THAT(Column("Ranks/List", "Who/Name"), ElementsAre("Ann"));
}

TEST_F(VideoRanksTest, WhoReadsAnotherListStaysThereWhenNewerOnesCome) {
  OpenWithOwnPlace(5);
  // The player has left the list with his own place. A renewal must not take him back there,
  // though the new lists do arrive, as place 4 shows once he follows the hint.
  PressText("Low BET");
  AnswerWithOwnPlace(4);
  Tell(R"({"type":"render_upload_video","new_video":{"id":1}})");
  Pass(1);
  EXPECT_EQ(Calls("videos").size(), 2);
  EXPECT_THAT(Column("Ranks/List", "Who/Name"), ElementsAre("Ann"));
  Press("Hint/Go");
  EXPECT_EQ(TextOf("Own/Place/Disc/Number"), "4");
}

TEST_F(VideoRanksTest, WhoHasNoPlaceIsToldHowFarHeIsAndLedToHisReplays) {
  OpenWithOwnPlace(0);
  EXPECT_EQ(TextOf("Own/Gap"), "3 to go");
  EXPECT_TRUE(Find("Own/NoPlace"));
  // The prize of 5000 is in the answer, but without a place it must not be shown.
  for (const char* part : {"Own/Prizes", "Own/Place/Cup", "Own/Place/Disc"}) EXPECT_FALSE(Find(part)) << part;
  PressText("Top");
  EXPECT_THAT(Column("Ranks/List", "Place/Disc/Number"), testing::Each("-")) << "none has a place";
  PressText("Upload now");
  EXPECT_TRUE(Find("VideoReplayWindow/Panel"));
}

TEST_F(VideoRanksTest, AFaceFromTheWebIsCutRoundAndTheGamesOwnAreNot) {
  // Four by two pixels of four bytes each, all 255. The picture is wider than high, so the cut to
  // its shorter side shows: the area used is 2 wide.
  WriteContent("server/offered/face.png", EncodePng({4, 2, std::vector<uint8_t>(4 * 4 * 2, 255)}));
  SignIn();
  Image& face = *Find("TopBar/Avatar/Picture")->Get<Image>();
  for (const auto& [avatar, isRound] :
       {std::pair(Server().Url() + "/content/face.png", true), {"2", false}}) {
    Get<shell::ResManager>().SetAvatar(face, avatar);
    Pass(1);
    // The round cut is made by a material. Setting the game's own avatar after the one from the
    // web has to take it off again.
    EXPECT_EQ(face.GetMaterial() != nullptr, isRound);
    if (isRound) EXPECT_EQ(face.GetSprite().area.width, 2);
  }
}

TEST_F(VideoRanksTest, ARankingWithoutAnybodySaysSo) {
  SignIn();
  Answer("videos", R"({"type":"render_videos_rank","ranks":[]})");
  Press("rankings/Rankings");
  EXPECT_TRUE(Shows("Nobody has a place here yet. Upload a big win, and be the first!"));
  EXPECT_FALSE(Find("Failed/Retry"));
}

TEST_F(VideoRanksTest, AProfileWithoutReplaysLeadsThereAndAFailedListCanBeTriedAgain) {
  SignIn();
  Get<account::UserProfileWindowFactory>().Create(7);
  Pass(1);
  // Scripted only once the profile is open, right before the press whose request it is meant to
  // refuse. Retry then gets the server's own list.
  Answer("videos", "", 422);
  Press("BigWins/Button");
  Press("Failed/Retry");
  Tap(R"({"path":"RankRow/Thumbnail","index":0})");
  EXPECT_TRUE(Comes("VideoWindow/Panel/Validity"));
}

TEST_F(VideoRanksTest, TheHousesScoresMoveAndAPrizeIsShownWhenItHasCome) {
  SignIn();
  // Reads the ratios in ranking order straight from the server, whose data may be used only inside
  // Act.
  auto ratios = [&] {
    std::vector<double> all;
    Server().Act(Me(), [&](server::Casino& casino) {
      for (const Json& each : server::VideoRankings(casino).OfAll()) all.push_back(each["ratio"].Real());
    });
    return all;
  };
  const std::vector<double> before = ratios();
  EXPECT_GE(before.size(), 28);
  Film("lucky_harbor", "1", 900);
  const double now = Server().Clock();
  // Ten minutes later the player's 900 leads, so the rest are the house's. If their scores hadn't
  // moved, that rest would equal the list from before the upload.
  Server().SetTime(now + 600);
  const std::vector<double> later = ratios();
  EXPECT_EQ(later.front(), 900);
  EXPECT_NE(std::vector(later.begin() + 1, later.end()), before);

  // Nine days reach beyond the end of the week in which the film was entered, so its promised
  // prize falls due.
  Server().SetTime(now + 9 * 24 * 3600);
  EXPECT_TRUE(Comes(R"({"text":"Your ranking reward"})", 10));
}

TEST_F(VideoRanksTest, AnEstimateIsOnlyOfAPlaceThatTheFilmCanGet) {
  SignIn();
  const std::string none = "There is no ranking for replays from here";
  struct {
    const char *game, *level;
    double ratio;
    // With 900 already entered, 950 is better and would be first. An equal 900 is no improvement,
    // just as 1 isn't, and both are told of the place already held.
    std::string text;
  } cases[] = {{"lucky_harbor", "1", 950, "Upload it now, and you are No. 1 this week!"},
               {"lucky_harbor", "1", 900, "Your better replay already holds place No. 1"},
               {"lucky_harbor", "1", 1, "Your better replay already holds place No. 1"},
               {"derby", "9", 950, none},  // in the VIP hall
               {"fishing", "1", 950, none},
               {"clover_hill", "1", 950, none}};
  // Has to be entered before the loop, since the texts about a better replay depend on it.
  Film("lucky_harbor", "1", 900);
  for (const auto& each : cases) {
    const Json fields =
        Json::Object({{"game", each.game}, {"game_sublevel_id", each.level}, {"ratio", each.ratio}});
    EXPECT_EQ(Server().Ask(Me(), "GET videos/estimated_ranking", fields).Text(), each.text) << each.game;
  }
}

TEST_F(SpoiledAnswersTest, OfTheRankings) {
  Try({.path = "videos", .act = [this] { Tap("rankings/Rankings"); }});
}
TEST_F(SpoiledAnswersTest, OfAGamesRankings) {
  // Rankings of one game and of all games share a path, so the parameter in .holding picks the
  // request that is spoiled.
  Try({.path = "videos/ranking", .holding = "game=lucky_harbor", .act = [this] {
         Tap("lucky_harbor/Ranks");
       }});
}
TEST_F(SpoiledAnswersTest, OfTheRankingsOfAllGames) {
  // The client asks for all games by itself when it starts, so a restart takes the place of a tap.
  Try({.path = "videos/ranking", .holding = "game=all", .act = [this] { Reboot(); }});
}
TEST_F(SpoiledAnswersTest, OfTheAwards) {
  Try({.path = "custom_features", .act = [this] { Tap("awards/Awards"); }});
}

}  // namespace
}  // namespace tidewheel::ranks
