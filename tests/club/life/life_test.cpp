/*
 * Checks donations, missions and the league from the member's side, and how the screens bear
 * failed or spoiled answers. Most tests open a card, then change the club on the server or tell
 * events, and read the rows in view through Column. Answer and Server().Add prepare what the
 * server will say and so stand before the press that asks for it. The SpoiledAnswersTest cases at
 * the end hand the ways to each request to Try.
 */
#include "tests/club/life/life.h"

#include "club/feed/club_log_manager.h"
#include "club/life/league_widgets.h"
#include "club/life/missions.h"
#include "club/rewards/club_rewards.h"
#include "server/base/features.h"
#include "server/club/league.h"
#include "server/club/life.h"
#include "server/club/rewards.h"
#include "tests/spoiled_answers.h"

namespace tidewheel::club {

namespace {

TEST_F(ClubLifeTest, ADonationIsTakenOnceAlsoWhenItsAnswerIsLost) {
  // In the second round the server takes the donation and its answer is lost. The player must see
  // the same as in the first: one call, one payment, the same wait.
  for (bool isCut : {false, true}) {
    const int64_t before = Coins();
    OpenCard("Donation/Donate");
    EXPECT_EQ(TextOf("Content/Amount"), "1K");
    // The slider counts in thousands: it begins at 1K, and 3 sends 3000.
    Find("Content/Slider")->Get<Slider>()->SetValue(3);
    if (isCut) Server().Add({.on = "donate", .cut = server::Cut::after});
    Press("Content/Buttons/Ok");
    Pass(5);
    EXPECT_THAT(Calls("donate"), ElementsAre(R"(POST club_transactions/donate {"coin_amount":"3000"})"));
    // The wait is one hour, and less than ten seconds of it have gone.
    EXPECT_THAT(TextOf("Donate/Label"), testing::StartsWith("59m5"));
    EXPECT_EQ(Coins(), before - 3000);
    // Ends the wait, or the second round could not donate.
    Server().Act(Me(), [](server::Casino& casino) { casino.Kept("club").Set("can_donate_time", 0); });
    SignIn();
    // The coins now come fresh from the server, which must have taken the 3000 once.
    EXPECT_EQ(Coins(), before - 3000);
  }
}

TEST_F(ClubLifeTest, OpenMissionsAreListedOnceAndMoveWhenAMemberPlays) {
  const char* list = "ClubEventsView/Panel/Content/Pane/List";
  OpenCard("Missions");
  // Felix plays, not the player: the mission belongs to the whole club and so must move here too.
  Server().Act(felix, [](server::Casino& casino) {
    casino.features.Tell(
        server::Moment::played, casino,
        {.about = Json::Parse(R"({"game":"derby","currency":"coin","bet":3000000,"win":0})")});
  });
  Pass(0.5);
  // The mission just completed stays in the list; it goes when all missions are told again.
  EXPECT_EQ(ListAt(list).CellCount(), 3);
  EXPECT_TRUE(Shows("Nearly there! Missions 1/3 are completed!"));
  EXPECT_EQ(Get<ClubWallRewardsManager>().Rewards().Current().back()->RewardCoins, 210'000);
  // The descriptions must follow the new language while the window is open.
  Await(Get<account::CurrentUserInfo>().UpdateLocale("zh-CN"));
  Pass(0.5);
  EXPECT_TRUE(Shows("在幸运港湾旋转 50 次"));

  // The same list told twice must not double the rows. The second mission is complete and so not
  // listed, but it still counts in 1/3.
  for (int i = 0; i < 2; ++i) {
    // Each deadline has 30 seconds to spare, so the minutes shown hold while the test runs: 3630
    // seconds are 1h0m and 7290 are 2h1m.
    Tell(fmt::format(
        R"({{"type":"sync_club_tasks","club_tasks":[{{"id":1,"expired_at":{}}},{{"id":2,"completed":true}},{{"id":3,"expired_at":{}}}]}})",
        Now() + 3630, Now() + 7290));
    EXPECT_THAT(Column(list, "Left"), ElementsAre("1h0m", "2h1m"));
    EXPECT_TRUE(Shows("Nearly there! Missions 1/3 are completed!"));
  }
  Press(R"({"path":"Mission/Play","index":0})");
  EXPECT_FALSE(Find("ClubEventsView") || Find("ClubWindow")) << "nothing is between him and the games";
}

TEST_F(ClubLifeTest, WhichMissionsAreListedIsDecidedWhenAllAreTold) {
  auto mission = [](int id, bool isCompleted) {
    return fmt::format(R"({{"id":{0},"description":"{0}","completed":{1}}})", id, isCompleted);
  };
  auto all = [&](bool first, bool second) {
    return fmt::format(R"({{"type":"sync_club_tasks","club_tasks":[{},{}]}})", mission(1, first),
                       mission(2, second));
  };
  auto one = [&](int id, bool isCompleted) {
    return fmt::format(R"({{"type":"update_club_task","club_task":{}}})", mission(id, isCompleted));
  };
  OpenCard("Missions");
  // The cases build on each other, so their order matters. A change to one mission neither removes
  // the finished 1 nor brings in the reopened 2; the next full list does both.
  const std::pair<std::string, std::vector<std::string>> cases[] = {
      {all(false, true), {"1"}}, {one(1, true), {"1"}}, {one(2, false), {"1"}}, {all(true, false), {"2"}}};
  for (const auto& [told, shown] : cases) {
    Tell(told);
    EXPECT_EQ(Column("ClubEventsView/Panel/Content/Pane/List", "Description"), shown) << told;
  }
}

TEST_F(ClubLifeTest, TheLeagueStandsByRankAndLeadsToItsClubs) {
  const char* table = "ClubLeaderboard/Main/List";
  // The clubs are told out of order, with ranks 3, 1 and 2, and must be sorted.
  Answer(
      "club_leaderboards",
      fmt::format(
          R"({{"type":"set_club_league","settled_at":{}}}, {{"type":"sync_club_leagues","club_leagues":{{"master":0}}}},
    {{"type":"sync_current_league","division_name":"Club/gold II x","downgrade_division_name":"Club/gold I","league_rule":{{"1":9,"2":8,"3":7,"4":6,"5":5,"6":4}},
    "clubs":[{{"id":4,"rank":3,"rank_change":"new"}},{{"id":41,"rank":1,"rank_change":"-2"}},{{"id":5,"rank":2,"rank_change":"0"}}]}})",
          Now() + 3630));
  OpenCard("League");
  EXPECT_EQ(TextOf("Head/Season"), "1h0m");
  EXPECT_EQ(TextOf("Head/Division"), "Gold II");
  EXPECT_THAT(Column(table, "Rank"), ElementsAre("1", "2", "3"));
  // The change of -2 is shown as 2 places, its direction by colour and sign. For "0" and "new"
  // there is no number.
  EXPECT_THAT(Column(table, "Places"), ElementsAre("2", "", ""));
  EXPECT_FLOAT_EQ(ListAt(table).CellAt(0)->FindChild("Places")->Get<Text>()->GetColor().r, 0.85f);
  auto sign = [&](int row) {
    return ListAt(table).CellAt(row)->FindChild("Change")->Get<Image>()->GetSprite();
  };
  // Unchanged and new both lack a number, so the sign alone tells them apart.
  EXPECT_FALSE(sign(1) == sign(2));
  Press("Foot/Rewards");
  EXPECT_EQ(TextOf("Tooltip/Down/Word"), "GoldI");
  // The event names a division below but none above, so that part of the tooltip is absent.
  EXPECT_FALSE(Find("Tooltip/Up"));
  Press("Tooltip");

  Press("Head/Info");
  EXPECT_TRUE(Shows("Coming soon"));
  // With master told as 0, that league is not open and offers no way in.
  EXPECT_FALSE(Find("Master/Enter"));
  Press("Panel/Back");
  // The row of rank 1 leads to the club that holds it.
  Press(R"({"path":"Club/Rank","text":"1"})");
  EXPECT_TRUE(Shows("Golden Koi"));
}

TEST_F(ClubLifeTest, ATableMayComeByTheChannel) {
  WriteContent("server/strict.json", "true");
  SignIn();
  OpenCard("League");
  EXPECT_TRUE(Shows("Golden Koi") && !Find("Status/Failed"));

  SignIn();
  Answer("club_leaderboards", "");
  OpenCard("League");
  // An answer without a table is no failure: the page goes on waiting until the event brings one.
  EXPECT_TRUE(Find("Status/Loading")) << "the answer was quicker";
  Tell(R"({"type":"sync_current_league","clubs":[{"id":4,"rank":1}]})");
  EXPECT_THAT(Column("ClubLeaderboard/Main/List", "Rank"), ElementsAre("1"));
}

TEST_F(ClubLifeTest, AnOpenMasterLeagueHasItsOwnTable) {
  const char* table = "ClubLeaderboard/Main/List";
  OpenCard("League");
  const std::string division = TextOf("Head/Division");
  Press("Foot/Rewards");
  // Opened on purpose, so that the change to the master league has to close it.
  ASSERT_TRUE(Find("ClubLeaderboard/Tooltip"));
  Press("Head/Info");
  EXPECT_FALSE(Shows("Coming soon"));
  Press("Master/Enter");
  EXPECT_EQ(TextOf("Head/Division"), "Master league");
  EXPECT_TRUE(Shows("Golden Koi"));
  EXPECT_FALSE(Find("ClubLeaderboard/Tooltip") || Find("Foot/Rewards")) << "it has none";

  Press("Panel/Back");
  Press("Life/League");
  Press("Head/Info");
  // The refusal must show as such, and not leave the table of the player's own league standing
  // under the master title.
  Answer("club_leaderboards", "", 422);
  Press("Master/Enter");
  EXPECT_FALSE(Shows("Golden Koi")) << "his own league is another";
  Answer(
      "club_leaderboards",
      R"({"type":"sync_master_league","division":"master","division_name":"Club/master","clubs":[{"id":4,"rank":7}]})");
  Press("Status/Failed/Retry");
  EXPECT_THAT(Column(table, "Rank"), ElementsAre("7"));
  EXPECT_FALSE(Find("Head/Info"));

  Press("Panel/Back");
  Press("Life/League");
  // The master table is kept apart from the player's own, which comes back unchanged.
  EXPECT_EQ(TextOf("Head/Division"), division);
  EXPECT_TRUE(Find("Head/Info"));
}

TEST_F(ClubLifeTest, WhoReadsTheLeagueStaysWhereHeIsWhenItMoves) {
  auto tell = [this](int first) {
    std::string clubs;
    // The ranks are 1 to 20, each once. With first at 0 club 1 has rank 2 and with 1 it has rank
    // 3, so every row changes between the two calls.
    for (int id = 1; id <= 20; ++id)
      clubs += fmt::format(R"({}{{"id":{},"rank":{}}})", id > 1 ? "," : "", id, (id + first) % 20 + 1);
    Tell(fmt::format(R"({{"type":"sync_current_league","clubs":[{}]}})", clubs));
  };
  OpenCard("League");
  tell(0);
  RecyclingList& list = ListAt("ClubLeaderboard/Main/List");
  list.SetPosition(list.Range() / 2);
  Pass(0.1);
  tell(1);
  // A new table of the same length must not throw the reader back to the top.
  EXPECT_GT(list.Position(), 0);
  EXPECT_EQ(list.CellCount(), 20);
}

TEST_F(ClubLifeTest, ANewSeasonsTableComesWhileHeReadsTheOld) {
  // The score lifts the club into promotion, and the season ends a second later; three seconds
  // leave time for the new table to arrive.
  auto endSeason = [this] {
    Server().Act(felix, [](server::Casino& casino) {
      server::ScoreForClub(casino, server::ClubOf(casino), 99'000);
      casino.As(server::nobody).After(1, "club/season");
    });
    Pass(3);
  };
  OpenCard("League");
  ASSERT_EQ(TextOf("Head/Division"), "Silver");
  Press("Head/Info");
  ASSERT_TRUE(Find("Silver/Active"));
  endSeason();
  // The info page was open all the while and must follow without being opened again.
  EXPECT_TRUE(Find("Gold/Active"));
  Press("Panel/Back");
  EXPECT_EQ(TextOf("Head/Division"), "Gold");

  // This time fetching the new table fails. As the player did not ask for it, no dialog may tell
  // him.
  Server().Add({.on = "club_leaderboards", .answer = 500});
  endSeason();
  EXPECT_FALSE(Find("DialogWindow")) << "he has asked for nothing";
}

TEST_F(ClubLifeTest, TheLeagueOfAClubThatHeHasLeftIsGone) {
  OpenCard("League");
  ASSERT_TRUE(Shows("Golden Koi"));
  Club().Quit();
  Pass(1);
  Get<net::EventQueueRunner>().RunAsync(FoundClub()).Forget();
  Pass(1);
  // The first request in the new club fails. Were the old club's table still kept, it would show
  // here in place of the failure.
  Answer("club_leaderboards", "", 422);
  PressTab("Club life");
  Press("Life/League");
  EXPECT_FALSE(Shows("Golden Koi"));
  // The refusal held for one request, so the retry gets the real table.
  Press("Status/Failed/Retry");
  EXPECT_TRUE(Shows("Golden Koi"));
}

TEST_F(ClubLifeTest, TheBestOfASeasonMoveUpAndArePaid) {
  Server().Act(felix, [](server::Casino& casino) {
    server::ScoreForClub(casino, server::ClubOf(casino), 99'000);
    casino.As(server::nobody).After(1, "club/season");
  });
  Server().Add({.on = "club_leaderboards", .late = 2});
  auto& league = Get<ClubLeaderboardManager>().CurrentLeaderboard();
  // Asked before the season ends, one second in, and answered after it, as the answer is two
  // seconds late. The caller must get the new division and not the one from the time of asking.
  const auto asked = league.GetAsync();
  Pass(3);
  EXPECT_EQ(Await(asked)->Division, "gold");
  EXPECT_EQ(Club().Description().Current()->Division, "gold");
  EXPECT_EQ(Get<ClubWallRewardsManager>().Rewards().Current().back()->RewardCoins, 4'000'000);
}

TEST_F(SpoiledAnswersTest, OfClubLife) {
  // Makes an act that joins club 7 and then taps its way to the screen, or donates at once when
  // there are no taps. The list is captured by value, as the act runs after this call has
  // returned.
  auto asMember = [this](std::vector<const char*> taps) {
    return [this, taps] {
      Await(Get<ClubService>().JoinAsync(7));
      // Without this a donation from an earlier run of the act would block the next.
      Server().Act(Get<account::CurrentUser>().UserId(),
                   [](server::Casino& casino) { casino.Kept("club").Set("can_donate_time", 0); });
      if (taps.empty()) return Get<ClubService>().DonateAsync(1000).Forget();
      for (const char* each : taps) {
        Pass(0.6);
        Tap(each);
      }
    };
  };
  const char* tab = R"({"path":"Tab/Label","text":"Club life"})";
  Try({.path = "club_leaderboards", .act = asMember({"Clubs", "Panel/Home", tab, "Life/League"})});
  Try({.path = "territory", .act = asMember({"Clubs", "Panel/Home", tab, "Life/Territories"})});
  Try({.path = "donate", .act = asMember({}), .needsSignIn = true});
}

TEST_F(SpoiledAnswersTest, OfTheClubsLogAndRewards) {
  auto join = [this] { Await(Get<ClubService>().JoinAsync(7)); };
  // There must be a reward on the wall before one can be collected, and it needs the half second
  // to reach the player.
  auto postReward = [=, this] {
    join();
    Server().Act(Get<account::CurrentUser>().UserId(), [](server::Casino& casino) {
      server::PostClubReward(casino, server::ClubOf(casino), server::RewardList::wall,
                             Json::Parse(R"({"type":"personal","coin":700})"));
    });
    Pass(0.5);
  };
  Try({.path = "club_activity_logs", .act = [&] {
         join();
         Get<ClubLogManager>().LoadMore();
       }});
  Try({.path = "collect",
       .act =
           [&] {
             postReward();
             auto& wall = Get<ClubWallRewardsManager>();
             // The reward just posted is the last in the list.
             wall.Collect(wall.Rewards().Current().back()->Id);
           },
       .needsSignIn = true});
  Try({.path = "collect_all",
       .act =
           [&] {
             postReward();
             Get<ClubWallRewardsManager>().CollectAll();
           },
       .needsSignIn = true});
}

}  // namespace

}  // namespace tidewheel::club
