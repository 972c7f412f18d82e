/*
 * Feeds made-up club rankings to the client, by unasked events for all games at once and by
 * scripted answers for a single game, and checks the tiles, windows and managers that show them.
 * The helpers at the top build the JSON from the inside out: levels go into games, and games into
 * one of two kinds of event. The client keeps a game's ranking for about a minute, so tests pass
 * 61 before they expect a new request. Windows that a step opens are closed before the tile
 * beneath is pressed or read.
 */
#include <fmt/ranges.h>

#include "core/text/localize_manager.h"
#include "engine/platform/folder.h"
#include "engine/ui/canvas.h"
#include "ranks/clubs/club_occupation.h"
#include "ranks/clubs/game_rank_views.h"
#include "ranks/clubs/set_animation_layer.h"
#include "tests/ranks/ranks.h"

namespace tidewheel::ranks {
namespace {

using Scores = std::vector<std::pair<char, int>>;  // of clubs, each named by a letter, the first first

// A's players have the avatars 3 and 5, B's the 1.
std::string Level(const std::string& name, int required, const Scores& scores) {
  // The id of a club is the code of its letter, so 'A' is 65 and 'B' 66, which is what the users'
  // club_id below refers to. The first user of a level is named after it, as in "high b", so
  // reading the first row tells which level a window shows.
  std::vector<std::string> clubs;
  int total = 0;
  for (auto [club, score] : scores) {
    total += score;
    // The size is read before the push, so the rankings run from 1. They follow the order of the
    // argument and not the scores; callers have to pass the best club first.
    clubs.push_back(fmt::format(
        R"({{"ranking":{},"score":{},"name":"{}","id":{},"icon":{{"background":"ruby","foreground":"{}"}}}})",
        clubs.size() + 1, score, club, int{club}, club == 'A' ? "crown" : "moon"));
  }
  return fmt::format(R"({{"level":"{0}","required_score":{1},"total_score":{2},"total_club_coin_prize":7000,
    "clubs":[{3}],"users":[{{"nickname":"{0} b","avatar":"1","club_id":66,"score":40}},
      {{"nickname":"{0} a1","avatar":"3","club_id":65,"score":20}}, {{"nickname":"{0} none","avatar":"7"}},
      {{"nickname":"{0} a2","avatar":"5","club_id":65,"score":40}}]}})",
                     name, required, total, fmt::join(clubs, ","));
}

std::string Game(const std::string& name, const std::vector<std::string>& levels) {
  // Gives the fields without their braces, because OneGame puts them beside a type and AllGames
  // into a list. "high" is the level that the client is advised to open with.
  return fmt::format(R"("game":"{}","best_fit":"high","ranking":[{}])", name, fmt::join(levels, ","));
}

std::string OneGame(const std::vector<std::string>& levels) {
  // The name inside differs from the one asked for, so tests also show that the client files an
  // answer under the game it requested.
  return R"({"type":"update_club_ranking",)" + Game("another name", levels) + "}";
}

std::string AllGames(const std::vector<std::string>& games) {
  // The separator closes one game and opens the next, while the outer braces of the format serve
  // the first and the last.
  return fmt::format(
      R"({{"type":"sync_club_rankings","rank_level_order":["high_income","high","beginner"],"rankings":[{{{}}}]}})",
      fmt::join(games, "},{"));
}

class ClubRanksTest : public RanksTest {
 protected:
  // On the tile of Lucky Harbor, and beside its levels.
  void ShowHighLevel(int required, const Scores& scores) {
    const std::vector levels{Level("high", required, scores), Level("high_income", 0, {{'C', 9}})};
    Tell(AllGames({Game("lucky_harbor", levels)}));
    // Outlasts the time that an earlier ranking of this game is kept; otherwise the press would
    // show the old one and the scripted answer would be left over.
    Pass(61);
    Answer("videos/ranking", OneGame(levels));
    Press("lucky_harbor/Machine");
    // With a width of 500 one percent is 5 wide, which the expected places rely on. The short pass
    // afterwards lets the strip lay itself out again.
    Find("Summary/Banner")->SetSize({500, 28});
    Pass(0.1);
  }
  // What is shown on the strip under this name, from the left.
  std::vector<Object*> OnBanner(std::string_view name) {
    std::vector<Object*> shown;
    for (Object* each : Find("Summary/Banner")->Children()) {
      if (each->IsActive() && each->Name() == name) shown.push_back(each);
    }
    // Children needn't be in the order of their places. Those at the same place, such as two bars
    // of width 0, keep their order as children.
    std::ranges::stable_sort(shown, {}, [](Object* each) { return each->AnchoredPosition().x; });
    return shown;
  }
  // Pairs the bars with the percentages by their rank from the left, so at() throws if a bar has
  // no percentage.
  std::vector<std::string> Bars() {
    std::vector<std::string> bars;
    for (size_t i = 0; const Object* bar : OnBanner("Share")) {
      bars.push_back(fmt::format("{:.0f} at {:.0f}: {}", bar->Size().x, bar->AnchoredPosition().x,
                                 OnBanner("Percent").at(i++)->Get<Text>()->GetText()));
    }
    return bars;
  }
  std::vector<int> CellPlaces() {
    std::vector<int> places;
    for (const Object* each : OnBanner("Cell")) places.push_back(std::lround(each->AnchoredPosition().x));
    return places;
  }
  size_t Asked(const std::string& game) {
    // Only the opening quote is put before the name, so a name is matched by its beginning. To
    // match it whole, the caller adds the closing quote: "g" alone would also hit the key "game".
    return std::ranges::count_if(Calls("videos/ranking"),
                                 [&](const std::string& call) { return call.find('"' + game) != call.npos; });
  }
  RankWindowGameV2& Window() { return *Find("RankWindowGame")->Get<RankWindowGameV2>(); }
};

TEST_F(ClubRanksTest, BarsShowTheSharesAndTheChampionNeedsTheRequiredScore) {
  SignIn();
  // With 60 of 50 required A is champion, with 60 of 61 it isn't, and 70 of 70 is just enough. In
  // the fourth case the shares of 500 are 437.5 and 62.5, printed as 438 and 62, while 87.5% and
  // 12.5% are shown as 88 and 13. The tile shows A's players 3 and 5 and a placeholder if A is
  // champion, otherwise the first three users.
  struct {
    int required;
    Scores scores;
    std::vector<std::string> bars;
    std::string champion;
    std::vector<int> onTile;
  } cases[] = {
      {50, {{'A', 60}, {'B', 40}}, {"300 at 0: 60%", "200 at 300: 40%"}, "A", {3, 5, 0}},
      {61, {{'A', 60}, {'B', 40}}, {"300 at 0: 60%", "200 at 300: 40%"}, "To be decided", {1, 3, 7}},
      {50, {{'A', 0}, {'B', 0}}, {"0 at 0: 0%", "0 at 0: 0%"}, "To be decided", {1, 3, 7}},
      {70, {{'A', 70}, {'B', 10}}, {"438 at 0: 88%", "62 at 438: 13%"}, "A", {3, 5, 0}},
      {0, {}, {}, "", {1, 3, 7}},
  };
  for (const auto& each : cases) {
    SCOPED_TRACE(each.required);
    ShowHighLevel(each.required, each.scores);
    EXPECT_EQ(Bars(), each.bars);
    EXPECT_EQ(TextOf("Champion/Frame/Name"), each.champion);
    // The tile lies beneath the window, and the next case has to press it again.
    Press("GameLevelSelectionWindow/Panel/Close");
    EXPECT_EQ(Faces("lucky_harbor/Ranks"), each.onTile);
    EXPECT_EQ(TextOf("lucky_harbor/Ranks/Prize"), "7,000");
    const Object* crest = Find("lucky_harbor/Ranks/Crest");
    EXPECT_EQ(crest ? crest->Get<club::ClubCrestView>()->CurrentCrest().Foreground : "",
              each.champion == "A" ? "crown" : "");
  }
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

TEST_F(ClubRanksTest, ClubsWithSmallSharesMakeRoomForEachOther) {
  SignIn();
  // A cell stands in the middle of its bar if there is room: 300 wide gives 150. Bars of 10 at 480
  // and 490 would put B and C at 485 and 495; they are moved to 452 and 484, 32 apart and 16 from
  // the end. Clubs without score get no cell beside others that have one, but two clubs that both
  // have none line up from the left at 16 and 48.
  const std::pair<Scores, std::vector<int>> cases[] = {
      {{{'A', 60}, {'B', 40}}, {150, 400}},
      {{{'A', 0}, {'B', 0}}, {16, 48}},
      {{{'A', 96}, {'B', 2}, {'C', 2}}, {240, 452, 484}},
      {{{'A', 96}, {'B', 2}, {'C', 2}, {'D', 0}, {'E', 0}}, {240, 452, 484}},
  };
  for (const auto& [scores, places] : cases) {
    ShowHighLevel(50, scores);
    EXPECT_EQ(CellPlaces(), places);
    Press("GameLevelSelectionWindow/Panel/Close");
  }
}

TEST_F(ClubRanksTest, TheWindowKeepsItsLevelThroughAnotherAnswerAndItsRaceFitsTheStrip) {
  SignIn();
  const std::string race =
      Level("beginner", 100, {{'A', 100}, {'B', 90}, {'C', 30}, {'D', 29}, {'E', 0}, {'F', 0}});
  Answer("videos/ranking", OneGame({race, Level("high", 0, {{'A', 0}, {'B', 0}, {'C', 0}})}));
  Press("lucky_harbor/Ranks");
  // "beginner" comes first in the answer, but best_fit decides which level is opened.
  EXPECT_EQ(Column("Ranks/List", "Who/Name").at(0), "high b");
  EXPECT_THAT(CellPlaces(), ElementsAre(-100, 0));
  // The effect has to be drawn in the same order as the window's canvas, or it would lie behind or
  // above it.
  EXPECT_EQ(Window().GetObject().FindChild("Panel/Effect")->GetInChildren<Sorted>()->GetOrder(),
            Window().GetObject().Get<Canvas>()->GetOrder());

  PressText("Beginners' ranking");
  Find("Summary/Banner")->SetSize({500, 104});
  // The wait also lets the kept ranking run out, so that the request below fetches the next
  // answer.
  Pass(61);
  EXPECT_THAT(CellPlaces(), ElementsAre(-448, -325, -225, -25));

  Answer("videos/ranking",
         OneGame({Level("high", 0, {}), Level("high_income", 0, {}), Level("beginner", 0, {})}));
  // The request is made past the window, which has to take over the new levels nonetheless. It
  // gets a third tab and stays with the beginners, although "high" is both first and best fit.
  Await(Get<ClubRankManager>().GetGameRank("lucky_harbor", false).GetAsync());
  Pass(0.1);
  EXPECT_EQ(Find("Content/Tabs")->GetAllInChildren<Toggle>().size(), 3);
  EXPECT_EQ(Column("Ranks/List", "Who/Name").at(0), "beginner b");
  EXPECT_THAT(CellPlaces(), IsEmpty());

  Answer("videos/ranking", OneGame({Level("high", 0, {}), Level("legend", 0, {})}));
  // Here the level is given by the caller and wins over best_fit. No title is found for an unknown
  // game, and the level stays even after a further request for another game.
  Window().SetGame("unknown", "unknown", "legend");
  Pass(61);
  Await(Get<ClubRankManager>().GetGameRank("lucky_harbor", false).GetAsync());
  EXPECT_EQ(Column("Ranks/List", "Who/Name").at(0), "legend b");
  EXPECT_FALSE(Find("RankWindowGame/Panel/Title"));
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

TEST_F(ClubRanksTest, TheTileOfAnAnnouncedGameShowsItsRankingWhenItHasCome) {
  SignIn();
  Tell(fmt::format(R"({{"type":"update_game_infos","games":[{{"name":"lucky_harbor","coming_until":{}}}]}})",
                   Now() + 20));
  // Passing 2 leaves 18 until the announced time, so the wait of 20 below reaches beyond it.
  Pass(2);
  EXPECT_FALSE(Find("lucky_harbor/Ranks"));
  EXPECT_TRUE(Comes("lucky_harbor/Ranks", 20));
}

TEST_F(ClubRanksTest, TheMachineOpensTheRankingOfTheLevelThatIsPlayed) {
  // A Json object refers to shared data, so setting a field through a const object or a part of it
  // changes what Write gives. The file has to be written before the sign-in that makes use of the
  // player.
  const Json player = Json::Parse(*Folder("content").Read("server/player.json"));
  player["level"].Set("level", 5);
  WriteContent("server/player.json", player.Write());
  SignIn();
  const GameRank rank = *Await(Get<ClubRankManager>().GetGameRank("lantern_night", false).GetAsync());
  // The test would prove nothing if the recommended level were the one played; this makes sure
  // that they differ.
  ASSERT_EQ(rank->RecommendLevel, "beginner");
  Enter("lantern_night", 1);
  Press("Top/Ranks");
  EXPECT_EQ(TextOf("RankWindowGame/Panel/Title"), "Lantern Night");
  EXPECT_EQ(TextOf("Summary/Prize/Amount"), "700,000");
  EXPECT_EQ(Column("Ranks/List", "Who/Name").at(0), rank->Find("high")->UserRanks.at(0).nickname);
}

TEST_F(ClubRanksTest, AMachineWhoseOldNameHasNoLooksIsNamedAllTheSame) {
  SignIn();
  Enter("storm_eye");
  Press("Top/Ranks");
  EXPECT_EQ(TextOf("RankWindowGame/Panel/Title"), "Eye of the Storm");
}

TEST_F(ClubRanksTest, ClubsAreOrderedByTheLevelsThatTheyHold) {
  // Turns the screen by exchanging its sides, which has to happen before the game is started by
  // the sign-in.
  std::swap(width, height);
  SignIn();
  const std::vector second{Level("beginner", 50, {{'A', 49}}), Level("high", 50, {{'B', 55}})};
  Tell(AllGames({Game("lucky_harbor",
                      {Level("high", 50, {{'B', 70}, {'C', 5}}), Level("high_income", 50, {{'A', 80}})}),
                 Game("chip_derby", second)}));
  Press("BottomBar/More");
  Press("club_ranks/ClubRanks");
  // A holds one level and B two, yet A comes first because high_income is the highest in the order
  // of levels. The cups count places whether or not the required score is reached: A's 49 of 50
  // among the beginners gives a second first place, but no held level.
  EXPECT_THAT(Column("Clubs/List", "Club/Name"), ElementsAre("A", "B", "C"));
  EXPECT_THAT(Column("Clubs/List", "Cups/First"), ElementsAre("2", "2", "0"));
  EXPECT_THAT(Column("Clubs/List", "Cups/Second"), ElementsAre("0", "0", "1"));
  for (int row = 0; int held : {1, 2, 0})
    EXPECT_EQ(Row("Clubs/List", row++).FindChild("Levels")->Get<RecyclingList>()->CellCount(), held);

  Answer("videos/ranking", OneGame(second));
  // Of the three club players at that level just B's is listed, since this row belongs to B.
  Press(R"({"path":"Held/Game","text":"Derby Day"})");
  EXPECT_EQ(Asked("chip_derby"), 1);
  EXPECT_THAT(Column("Ranks/List", "Who/Name"), ElementsAre("high b"));
  Press("ClubPlayersWindow/Panel/Close");
  Tell(R"({"type":"sync_club_rankings","rankings":[]})");
  EXPECT_TRUE(Find("Content/Rules"));
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

TEST(RankClubs, ClubsThatHoldAsMuchShareARankAndLevelsAreGrouped) {
  auto game = [](const std::vector<std::string>& levels) {
    return FromJson<AllClubRankInfoInGame>(Json::Parse("{" + Game("g", levels) + "}"));
  };
  // A reaches the required score in four levels. C leads the third game with 5 of 9, which isn't
  // enough, so C and B both hold nothing and share rank 1; C still comes before B. Ranks count
  // from 0.
  const auto clubs = RankClubs({game({Level("low", 1, {{'A', 5}, {'B', 1}}), Level("top", 1, {{'A', 5}})}),
                                game({Level("low", 1, {{'A', 5}, {'C', 1}}), Level("odd", 1, {{'A', 5}})}),
                                game({Level("low", 9, {{'C', 5}})})},
                               {"top", "low"});
  std::vector<std::string> order, held;
  for (const auto& each : clubs) order.push_back(fmt::format("{} {}", each.Rank, each.Club.ClubName));
  EXPECT_THAT(order, ElementsAre("0 A", "1 C", "1 B"));
  // An empty entry separates the groups of levels. "odd" isn't in the given order and comes before
  // those that are, and "low" appears twice, once per game.
  for (const HeldLevel& each : clubs[0].ClassifiedGameInfos) held.push_back(each ? each->Level : "|");
  EXPECT_THAT(held, ElementsAre("odd", "|", "top", "|", "low", "low"));
  // Four held levels at 7000 each. A's contributors are sorted by score, so "odd a2" with 40
  // precedes "odd a1" with 20, though it was sent later.
  EXPECT_EQ(clubs[0].TotalPrize().coin, 28000);
  EXPECT_EQ(clubs[0].ClassifiedGameInfos[0]->TopContributors.at(0).Nickname, "odd a2");
}

TEST_F(ClubRanksTest, WhatFailsIsAskedForAgainForTheTilesByItselfAndForAWindowAtTheNextTap) {
  Start();
  Answer("videos/ranking", "", 500);
  ASSERT_TRUE(Until([this] { return Asked("all") == 1; }));
  Pass(3);
  // This window may or may not turn up after the start, and would cover the tile.
  if (Find("ImportantUpdate/Panel")) Press("ImportantUpdate/Panel/Close");
  EXPECT_FALSE(Find("lucky_harbor/Ranks") || Find("Ok"));
  // Nothing is pressed here: the client itself has to ask again after the 500.
  EXPECT_TRUE(Comes("lucky_harbor/Ranks", 12));

  // A refusal and an empty success must fail alike. Each tap makes exactly one request, since a
  // failed ranking isn't kept, and the errors are taken each time so that the next round sees its
  // own.
  for (size_t asked = 0; int status : {422, 200}) {  // the second lacks its event
    Answer("videos/ranking", "", status);
    Press("lucky_harbor/Ranks");
    EXPECT_EQ(Asked("lucky_harbor"), ++asked);
    EXPECT_TRUE(Find("Status/Failed"));
    EXPECT_THAT(TakeErrors(), testing::Contains(testing::HasSubstr("get game:lucky_harbor rank data from")));
    Press("RankWindowGame/Panel/Close");  // which a busy sign would cover
  }
  Press("lucky_harbor/Ranks");
  EXPECT_EQ(Column("Ranks/List", "Who/Name").at(0), "Octavia");
  Press("RankWindowGame/Panel/Close");
  Press("club_ranks/ClubRanks");
  EXPECT_TRUE(Find("ClubRow/Club"));
}

TEST_F(ClubRanksTest, WhileTheRankingsDoNotComeATapSaysSoAndTheyAreAskedForLessAndLess) {
  Start();
  // So many refusals that none of the requests in this test gets through.
  Server().Add({.on = "videos/ranking", .times = 1000, .answer = 500});
  ASSERT_TRUE(Comes("club_ranks/ClubRanks"));
  Pass(3);
  if (Find("ImportantUpdate/Panel")) Press("ImportantUpdate/Panel/Close");
  Press("club_ranks/ClubRanks");
  EXPECT_EQ(TextOf("Body/Message"), core::Localized("refused"));
  Pass(300);
  // Asking at an even pace of 12 would take 25 requests in this time; at most 9 shows that the
  // pauses grow.
  EXPECT_LE(Asked("all"), 9);
}

TEST_F(ClubRanksTest, CallersShareARequestAndOnlyLaterAnswersReplaceThoseOfAllGames) {
  SignIn();
  auto& manager = Get<ClubRankManager>();
  std::vector<int> required;
  // The subscription ends with this variable, so it has to live to the end of the test. It is
  // declared after the vector that its callback fills and is therefore destroyed first.
  Subscription watching = Get<ClubSimplifiedRankManager>().ObserveGameRank("g").Subscribe(
      [&](const GameRank& rank) { required.push_back(rank->Ranks.at(0).RequiredScore); });
  Answer("videos/ranking", OneGame({Level("high", 1, {})}));
  // The second call comes while the first is still open and joins it, so both get the same ranking
  // from one request.
  const auto first = manager.GetGameRank("g", false).GetAsync(),
             second = manager.GetGameRank("g", true).GetAsync();
  EXPECT_EQ((*Await(second))->GameName, "g");
  EXPECT_EQ(first.Value(), second.Value());

  // The answer with 1 came before any ranking of all games and isn't reported to the observer. The
  // 2 is the first it sees, and the later single answer with 3 replaces it.
  Tell(AllGames({Game("g", {Level("high", 2, {})})}));
  // After 55 the ranking is still kept and the call is done at once; after 6 more it is asked for
  // anew.
  Pass(55);
  EXPECT_FALSE(manager.GetGameRank("g", false).GetAsync().IsRunning());
  Pass(6);
  Answer("videos/ranking", OneGame({Level("high", 3, {})}));
  const auto third = manager.GetGameRank("g", false).GetAsync();
  EXPECT_FALSE(Get<net::SystemStatus>().IsBusy().First().Value()) << "only the second was waited for";
  Await(third);
  EXPECT_THAT(required, ElementsAre(2, 3));
  EXPECT_EQ(Asked("g\""), 2);
}

}  // namespace
}  // namespace tidewheel::ranks
