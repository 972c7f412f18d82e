#include <gmock/gmock.h>

#include "server/account/player.h"
#include "server/club/clubs.h"
#include "server/club/life.h"
#include "server/server.h"
#include "server/videos/videos.h"
#include "tests/engine/platform/temporary_folder.h"

namespace tidewheel::server {
namespace {

// Two players in a club of the house, and one with a club of his own. Nobody signs in all week.
class WeekTest : public testing::Test {
 protected:
  WeekTest() {
    server.emplace(options);
    start = now = server->Clock();
    for (const char* device : {"a", "b", "c"}) players.push_back(server->Admit(device));
    for (size_t i : {0, 1}) server->Ask(players[i], "POST clubs/7/club_memberships");
    Found(players[2]);
  }
  void Found(PlayerId player) {
    server->Ask(player, "POST clubs",
                Json::Parse(R"({"name":"Owls","description":"-","icon":"{}","guard_day":7,"join_type":0,
                                "join_level":1})"));
  }
  // An hour at a time, as the house's people need a while.
  void PassUntil(double seconds) {
    while (now < seconds) {
      now = std::min(now + 3600, seconds);
      server->SetTime(now);
      loop.Advance(0.02);
    }
  }
  template <class Look>
  auto For(PlayerId player, Look look) {
    decltype(look(std::declval<Casino&>())) seen;
    server->Act(player, [&](Casino& casino) { seen = look(casino); });
    return seen;
  }
  Json LifeOfClub(PlayerId member) {
    return For(member, [](Casino& casino) { return LifeOf(casino, ClubOf(casino)).Copy(); });
  }
  // All that his club needs for its missions.
  void PlayMuch(PlayerId player) {
    server->Act(player, [](Casino& casino) {
      const Json played =
          Json::Parse(R"({"game":"lucky_harbor","currency":"coin","bet":100000,"win":200000})");
      for (int i = 0; i < 50; ++i) casino.features.Tell(Moment::played, casino, {.about = played});
    });
  }
  void Film(size_t player, const char* game, const char* level, double ratio) {
    server->Act(players[player], [&](Casino& casino) {
      const Json facts =
          Json::Object({{"game", game}, {"level", level}, {"win", 1'000'000}, {"ratio", ratio}});
      PromisePrize(casino, EnterVideo(casino, facts));
    });
  }
  // What the ranking over all games says of him: the prize that he will get.
  std::string Promised(size_t player) {
    const Json lists =
        server->Ask(players[player], "GET videos", Json::Object({{"game", "all"}}))["events"][0];
    for (Json list : lists["ranks"]) {
      if (const Json own = list["personal"]; own["id"].Integer() >= 0)
        return own["coin_prize"].Text() + " " + own["gem_prize"].Text();
    }
    return "no place";
  }
  std::string Delivered(size_t player) {
    return For(players[player], [](Casino& casino) {
      std::string all;
      for (Json each : casino.Kept("packages")["waiting"])
        all += each["coin"].Text() + " " + each["gem"].Text();
      return all;
    });
  }

  TemporaryFolder folder;
  Loop loop;
  Options options{.data = folder.path, .seed = 1};
  std::optional<Server> server;
  double start = 0, now = 0;
  std::vector<PlayerId> players;
};

TEST_F(WeekTest, BringsTheDaysAndRewardsOfTheClubs) {
  int64_t coins = 0, before = 0, ownBefore = 0;
  for (int day = 0; day < 7; ++day) {
    PassUntil(start + day * secondsOfDay + 60);
    const Json life = LifeOfClub(players[0]), own = LifeOfClub(players[2]);
    ASSERT_GT(life["day_ends"].Integer(), std::max<int64_t>(before, static_cast<int64_t>(now)));
    ASSERT_GT(own["day_ends"].Integer(), std::max<int64_t>(ownBefore, static_cast<int64_t>(now)));
    before = life["day_ends"].Integer();
    ownBefore = own["day_ends"].Integer();
    for (Json mission : life["missions"]) {
      EXPECT_EQ(mission["reached"], 0);
      coins += mission["reward_coins"].Integer();
    }
    PlayMuch(players[day % 2]);
  }
  PassUntil(start + 8 * secondsOfDay);  // a day after the season, whose reward they have earned too
  const Json life = LifeOfClub(players[0]);
  for (const char* list : {"wall", "loot"}) {
    for (Json reward : life[list]) {
      if (reward["type"] == "public" && reward["time"].Integer() + 7200 < now)
        EXPECT_EQ(reward["status"], 1) << reward;
    }
  }
  const int64_t members = 8;
  for (size_t i : {0, 1}) {
    EXPECT_GT(For(players[i], [](Casino& casino) { return casino.Kept("totals")["coin"]["club"].Integer(); }),
              coins / members)
        << "the missions' rewards, and the season's";
  }
}

// The places are those at the end of the week, though nobody was there then.
TEST_F(WeekTest, EndsWithThePrizesOfTheFilms) {
  Film(0, "lucky_harbor", "1", 900);
  Film(1, "lucky_harbor", "1", 800);
  Film(2, "derby", "9", 950);  // in the VIP hall
  PassUntil(start + 7 * secondsOfDay - 60);
  const std::vector<std::string> promised{Promised(0), Promised(1), Promised(2)};
  EXPECT_THAT(promised, testing::ElementsAre("1000000 100", "500000 50", "no place"));
  EXPECT_EQ(Delivered(0), "");

  server.reset();
  server.emplace(options);
  now = start + 10 * secondsOfDay;
  server->SetTime(now);
  loop.Advance(0.02);
  EXPECT_THAT((std::vector{Delivered(0), Delivered(1), Delivered(2)}),
              testing::ElementsAre("1000000 100", "500000 50", ""));
}

TEST_F(WeekTest, HasOneSetOfMissionsADayForWhoFoundsClubs) {
  auto found = [&] {
    const Json member =
        For(players[2], [](Casino& casino) { return MemberOf(ClubOf(casino), casino.player)["id"].Copy(); });
    server->Ask(players[2], "DELETE club_memberships/" + member.Text() + "/leave");
    Found(players[2]);
    return LifeOfClub(players[2]);
  };
  for (int twice = 0; twice < 2; ++twice) {
    PassUntil(now + 3600);
    const Json life = found();
    EXPECT_EQ(life["missions"].Size() + life["wall"].Size(), 0);
  }
  PassUntil(start + secondsOfDay + 60);
  EXPECT_EQ(LifeOfClub(players[2])["missions"].Size(), 3);
}

}  // namespace
}  // namespace tidewheel::server
