#include <gmock/gmock.h>

#include "engine/json/record.h"
#include "server/account/player.h"
#include "server/baccarat/table.h"
#include "server/club/clubs.h"
#include "server/club/life.h"
#include "server/server.h"
#include "server/videos/videos.h"
#include "tests/engine/platform/temporary_folder.h"

namespace tidewheel::server {
namespace {

Json Told(const Json& answer, std::string_view type) {
  return FindBy(answer["events"], "type", std::string(type));
}

// Two players in a club of the house, and one with a club of his own. Nobody signs in by himself.
class WeekTest : public testing::Test {
 protected:
  WeekTest() {
    server.emplace(options);
    for (const char* device : devices) players.push_back(server->Admit(device));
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
  Json SignIn(size_t player) {
    return server->Ask(players[player], "POST session", Json::Object({{"device_id", devices[player]}}));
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
          Json::Object({{"game", game}, {"level", level}, {"win", 10'000'000}, {"ratio", ratio}});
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
  static constexpr double start = 1'749'988'800;  // noon
  Options options{.data = folder.path, .seed = 1, .time = start};
  static constexpr const char* devices[] = {"a", "b", "c"};
  std::optional<Server> server;
  double now = start;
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

// Each evening, some time after eight. The second player is away from the third day on.
TEST_F(WeekTest, OfThreeFriendsIsFollowedByAnother) {
  const Json owls = For(players[2], [](Casino& casino) { return ClubOf(casino)["id"].Copy(); });
  for (size_t i : {0, 1}) {
    const Json member =
        For(players[i], [](Casino& casino) { return MemberOf(ClubOf(casino), casino.player)["id"].Copy(); });
    server->Ask(players[i], "DELETE club_memberships/" + member.Text() + "/leave");
    server->Ask(players[i], "POST clubs/" + owls.Text() + "/club_memberships");
  }
  const double evening = (std::floor(start / secondsOfDay) + 1) * secondsOfDay + 20 * 3600;
  std::string gameBefore;
  for (int day = 0; day < 14; ++day) {
    SCOPED_TRACE(day);
    PassUntil(evening + day * secondsOfDay + day * 37 % 60 * 60);
    for (size_t i : {0, 1, 2}) {
      if (i == 1 && day >= 2) continue;
      const Json wheel = Told(SignIn(i), "render_wheel_game");
      EXPECT_EQ(wheel["days"], day ? Json(day) : Json());
      server->Ask(players[i], "PUT free_bonus/get_wheel_bonus");
      const Json task = server->Ask(players[i], "GET tasks/daily")["events"][0]["tasks"][0];
      EXPECT_EQ(task["progress"], 0);
      PlayMuch(players[i]);
    }
    const Json match = server->Ask(players[0], "GET tournaments")["events"][0]["matches"][0];
    EXPECT_NE(match["game_name"].Text(), std::exchange(gameBefore, match["game_name"].Text()));

    if (day == 1) {
      server->Ask(players[2], "POST users/" + std::to_string(players[1]) + "/block");
      const std::string talk = LifeOfClub(players[1])["conversation"].Text();
      server->Ask(players[1], "POST conversations/" + talk + "/messages", Json::Object({{"content", "hi"}}));
      for (auto [player, heard] : {std::pair(0, 1), {2, 0}}) {
        EXPECT_EQ(Told(SignIn(player), "set_club_conversation")["messages"].Size(), heard) << player;
      }
      // What the house has given him isn't for others, however he hands it over.
      const Json crown = Json::Object({{"id", 13}, {"user_id", players[0]}});
      EXPECT_THROW(server->Ask(players[1], "POST gifts/send_to_user", crown), Refusal);
      EXPECT_THROW(server->Ask(players[1], "POST club_transactions/deposit",
                               Json::Object({{"gem", 50}, {"coin", 900'000}})),
                   Refusal);

      const Json receipt = Json::Object({{"transaction_id", "t1"}, {"product_id", "captain_month"}});
      server->Ask(players[0], "POST iap_purchases/process_iap", Json::Object({{"receipt", receipt.Write()}}));
    }
    if (day >= 1) {
      const Json packages =
          For(players[0], [](Casino& casino) { return casino.Kept("packages")["waiting"].Copy(); });
      EXPECT_EQ(packages.Size(), day);
      for (Json state : packages[packages.Size() - 1]["metadata"]["content"])
        EXPECT_NE(state, 0) << "a day that he has missed";
    }
  }
  EXPECT_FALSE(Told(SignIn(1), "render_leave_club").IsNone());
  EXPECT_EQ(Told(SignIn(1), "set_club")["in_club"], false);
  EXPECT_EQ(For(players[2], [](Casino& casino) { return ClubMembers(ClubOf(casino)).front(); }), players[2]);
}

// A charge may be on its way at midnight.
TEST_F(WeekTest, HasAnOfferADay) {
  auto offered = [&] {
    return FindBy(SignIn(0)["events"], "name", "daily_offer")["type"] == "update_iap_gift";
  };
  auto buy = [&, charges = 0](const Json& pack) mutable {
    const Json receipt =
        Json::Object({{"transaction_id", fmt::format("t{}", ++charges)}, {"product_id", "daily_1"}});
    server->Ask(players[0], "POST iap_purchases/process_iap",
                Json::Object({{"receipt", receipt.Write()},
                              {"purchase_info", Json::Object({{"pack", pack}}).Write()}}));
  };
  auto pack = [&] { return Told(SignIn(0), "set_purchase_data")["promotions"]["daily_offer"][0]["pack"]; };
  const Json before = pack();
  PassUntil((std::floor(now / secondsOfDay) + 1) * secondsOfDay + 60);
  buy(before);
  EXPECT_TRUE(offered());
  buy(pack());
  EXPECT_FALSE(offered());
}

TEST_F(WeekTest, OpensNewGamesFirstToWhoHoldsTheCaptainsPass) {
  for (size_t i : {0, 1}) SignIn(i);
  const Json receipt = Json::Object({{"transaction_id", "t1"}, {"product_id", "captain_month"}});
  server->Ask(players[0], "POST iap_purchases/process_iap", Json::Object({{"receipt", receipt.Write()}}));
  auto canEnter = [&](size_t player) {
    try {
      server->Ask(players[player], "POST game_sessions/enter", Json::Object({{"game_zone_id", 4140}}));
      return true;
    } catch (const Refusal&) {
      return false;
    }
  };
  for (auto [days, holder, other] : {std::tuple(0, false, false), {1, true, false}, {3, true, true}}) {
    PassUntil(start + days * secondsOfDay + 60);
    EXPECT_EQ(std::pair(canEnter(0), canEnter(1)), std::pair(holder, other)) << days;
  }
}

// All that there is yet was kept while the device's clock was 40 days ahead.
TEST_F(WeekTest, GoesOnWhenTheClockIsPutRight) {
  auto live = [&] {
    const Json events = SignIn(0);
    const std::pair<const char*, Json> calls[] = {
        {"PUT free_bonus/get_free_coins", Json::Object()},
        {"POST club_transactions/donate", Json::Object({{"coin_amount", 5000}})},
        {"POST club_transactions/withdraw", Json::Object({{"coin", 20'000}})}};
    for (const auto& [call, fields] : calls) {
      try {
        server->Ask(players[0], call, fields);
      } catch (const Refusal& refusal) {
        ADD_FAILURE() << call << ": " << refusal.what();
      }
    }
    return events;
  };
  auto ends = [&](const Json& events) {
    const auto day = static_cast<int64_t>(secondsOfDay), time = static_cast<int64_t>(now);
    const Json matches = server->Ask(players[0], "GET tournaments")["events"][0]["matches"];
    const Json games = Told(events, "render_scene_lobby")["games"];
    for (auto [what, end, most] :
         {std::tuple("sale", Told(events, "set_purchase_data")["shop_end_time"], 2 * day),
          {"tasks", server->Ask(players[0], "GET tasks/daily")["events"][0]["tasks"][0]["expired_at"], day},
          {"missions", Told(events, "sync_club_tasks")["club_tasks"][0]["expired_at"], day},
          {"season", Told(events, "set_club_league")["settled_at"], 7 * day},
          {"match", matches[0]["end_at"], day},
          {"new game", FindBy(games, "name", "wavebreak_prince")["coming_until"], day}}) {
      EXPECT_LE(FromJson<int64_t>(end), time + most) << what;
    }
  };
  ends(live());
  Film(0, "lucky_harbor", "1", 900);
  EXPECT_NE(Promised(0), "no place");

  now = start - 40 * secondsOfDay;
  server->SetTime(now);
  ends(SignIn(0));
  EXPECT_NE(Promised(0), "no place");
  PassUntil(now + 3700);
  live();
  PassUntil((std::floor(now / secondsOfDay) + 1) * secondsOfDay + 60);
  const Json events = live();
  EXPECT_EQ(Told(events, "render_wheel_game")["days"], 1);
  ends(events);
}

TEST_F(WeekTest, HasNoEveningAtWhichAShoeIsPlayedToItsEnd) {
  const size_t left = For(players[0], [](Casino& casino) {
    const Json table = casino.Shared("baccarat/1701");
    table.Set("status", "betting");
    for (int i = 0; i < 52; ++i) ListIn(table, "shoe").Append(11);
    BaccaratTable(casino, 1701).GoOn();
    return table["shoe"].Size();
  });
  EXPECT_GE(left, 8 * 52 - 6);
}

// A gem is sold for as much as 10,000 coins, and a ticket for 25,000.
int64_t WorthOf(const Json& assets) {
  int64_t worth = 0;
  for (auto [asset, coins] : {std::pair("coin", 1), {"gem", 10'000}, {"ticket#0", 25'000}})
    worth += FromJson<int64_t>(assets[asset]) * coins;
  return worth;
}

TEST(Prizes, CostMoreThanTheyBringAtAnyBet) {
  const Json data = ReadData("content/server"), levels = data["levels"], matches = data["tournaments"];
  for (size_t reached = 1; reached < levels.Size(); ++reached) {
    const int64_t needed = levels[reached - 1]["level_up_exp"].Integer();
    for (int64_t bet : {1'000, 10'000, 1'000'000}) {
      const int64_t gain = std::max(bet, needed / 10'000), bets = (needed + gain - 1) / gain * bet;
      EXPECT_LT(WorthOf(levels[reached]), bets / 100) << "level " << reached + 1 << " at " << bet;
    }
  }
  for (Json kind : matches["kinds"]) {
    const int64_t least =
        data["games"][kind["game_name"].Text()]["info"]["game_levels"][0]["bets"][0].Integer();
    for (Json win : matches["rankings"]["total_win"]) {
      for (Json spins : matches["rankings"]["spins"]) {
        const int64_t bets = std::max(win["score"].Integer(), spins["score"].Integer() * least);
        EXPECT_LT((WorthOf(win["prize"]) + WorthOf(spins["prize"])) * kind["prizes_times"].Integer(),
                  WorthOf(kind["cost"]) + bets / 20)
            << kind["game_name"] << win << spins;
      }
    }
  }
}

}  // namespace
}  // namespace tidewheel::server
