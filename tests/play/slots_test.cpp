#include <fmt/core.h>
#include <gmock/gmock.h>

#include <deque>
#include <exception>

#include "tests/play/random_player.h"
#include "tests/play/running_server.h"
#include "tests/server/house.h"
#include "tests/whole_game.h"

// A slot machine as players have it: the game and its server, two programs, and one of them is killed.
namespace tidewheel::play {
namespace {

#if __has_feature(address_sanitizer)
constexpr bool keepsFreedMemory = true;
#else
constexpr bool keepsFreedMemory = false;
#endif

// Where nobody runs out of money.
struct RichHouse : server::House {
  RichHouse() {
    Change("player.json", [](const Json& player) {
      player["balance"].Set("coin", 1'000'000'000);
      player["balance"].Set("gem", 100'000);
    });
  }
};

// And where much happens.
struct LivelyHouse : RichHouse {
  LivelyHouse() {
    Change("games/lucky_harbor.json", [](const Json& game) {
      game["machine"].Set("free_spins", Json::Array({0, 0, 3, 10, 15, 20}));
      game["machine"]["wheels"].Set("chance", 0.1);
      game["machine"].Set("offers", Json::Object({{"double_win", 0.3}, {"re_spin", 0.2}, {"re_free", 0.5}}));
    });
  }
};

// A house that is open, and a phone with the game.
class Evening {
 public:
  Evening(const server::House& house, uint64_t seed, int lose = 0)
      : _start(Json::Parse(house.Read("player.json").value())),
        _server(house.path, {"--lose", std::to_string(lose), "--seed", std::to_string(seed)}) {}
  Evening(const Evening&) = delete;
  // Only its log tells why a game has ended.
  ~Evening() {
    if (testing::Test::HasFailure() || std::uncaught_exceptions() > 0) std::cout << Log();
  }

  // Another phone is another player.
  app::Game StartGame(const std::string& phone = "phone") const {
    return app::Game({"--clock", "fast", "--server", _server.url, "--data", _phone.PathOf(phone), "--scene",
                      "shell/login"},
                     _phone.PathOf("log"));
  }
  std::string Log() const { return _phone.Read("log").value_or(""); }
  Json Totals(const Json& id = {}) const { return _server.Kept("totals", id); }
  void RestartServer() {
    _server.Kill();
    _server.Start();
  }
  Json Tell(const std::string& command) const { return _server.Do(command); }

  static Json Seen(RandomPlayer& player) {
    return Json::Object({{"coin", player.ReadNumber("Top/Coins/Amount")},
                         {"gem", player.ReadNumber("Top/Gems/Amount")},
                         {"level", player.ReadNumber("Top/Level/Bar/Level")}});
  }

  // Ends the bet and waits until the server has heard of it. What the player sees is then what the server
  // has, and what is left of the start by all that came and went.
  void Compare(RandomPlayer& player, const Json& id = {}) const {
    player.EndBet();
    player.isMortal = false;  // he would take a difference to his grave
    Json seen, kept;
    for (int tries = 0; tries < 30; ++tries) {
      player.Advance(2);
      player.Tap("DialogWindow/Panel/Buttons/Ok");  // to try again what has failed too often
      seen = Seen(player);
      kept = Json::Object({{"player", _server.Kept("player", id)}, {"totals", Totals(id)}});
      if (seen == Wealth(kept["player"])) break;
    }
    EXPECT_EQ(seen, Wealth(kept["player"])) << kept["totals"];
    EXPECT_EQ(seen, Summed(kept)) << kept["totals"];
    player.isMortal = true;
  }

 private:
  static Json Wealth(const Json& player) {
    return Json::Object({{"coin", player["balance"]["coin"]},
                         {"gem", player["balance"]["gem"]},
                         {"level", player["level"]["level"]}});
  }
  Json Summed(const Json& kept) const {
    Json sum = Wealth(_start);
    sum.Set("level", kept["player"]["level"]["level"]);
    for (auto [currency, reasons] : kept["totals"].Members()) {
      for (auto [reason, amount] : reasons.Members()) {
        sum.Set(currency, sum[currency].Integer() + amount.Integer());
      }
    }
    return sum;
  }

  Json _start;
  RunningServer _server;
  TemporaryFolder _phone;
};

TEST(SlotMachine, LosesAndDoublesNothingWhenTheGameIsKilled) {
  const int kills = Repeats("KILLS", 15), seed = Repeats("SEED", 1);
  std::mt19937_64 random(seed);
  const LivelyHouse house;
  const Evening evening(house, seed, 10);
  int starts = 0, later = 0;
  for (int compared = 0; compared <= kills && !HasFailure(); ++starts) {
    SCOPED_TRACE(testing::Message() << "SEED=" << seed << ", after " << starts << " kills");
    app::Game game = evening.StartGame();
    RandomPlayer player(game, random, random() % 250);
    try {
      player.Enter();
      evening.Compare(player);
      ++compared;
      while (!HasFailure()) {
        for (int taps = 0; taps < 50; ++taps) player.Play();
        evening.Compare(player);
        ++later;
      }
    } catch (const RandomPlayer::Killed&) {
    } catch (const std::exception& stuck) {
      ADD_FAILURE() << stuck.what();
    }
  }
  std::cout << starts - 1 << " kills, " << later << " comparisons more than that; " << evening.Totals()
            << '\n';
}

TEST(SlotMachine, KeepsForTheServerWhatThatHasNotHeard) {
  std::mt19937_64 random(2);
  const RichHouse house;
  const Evening evening(house, 2);
  Json seen;
  for (int kills = 0; kills < 4; ++kills) {
    app::Game game = evening.StartGame();
    RandomPlayer player(game, random);
    player.Enter();
    evening.Compare(player);
    if (kills) EXPECT_EQ(Evening::Seen(player), seen);

    const Json before = evening.Totals();
    evening.Tell(R"({"on":"confirm","cut":"before","times":20})");
    EXPECT_TRUE(player.Tap("SpinControls/Spin"));
    player.EndBet();
    player.Advance(1);
    seen = Evening::Seen(player);
    game.Signal(SIGKILL);
    EXPECT_EQ(evening.Totals(), before);
  }
}

struct SlotsGuest {
  SlotsGuest(const Evening& evening, int id, std::mt19937_64& random)
      : id(id), game(evening.StartGame(std::to_string(id))), player(game, random) {
    player.Enter();
  }
  int id;
  app::Game game;
  RandomPlayer player;
};

// Its first player has the id 1001.
TEST(SlotMachine, IsPlayedByThreeOnAServerThatIsKilled) {
  std::mt19937_64 random(Repeats("SEED", 4));
  const RichHouse house;
  Evening evening(house, 4);
  std::deque<SlotsGuest> guests;
  for (int id : {1001, 1002, 1003}) guests.emplace_back(evening, id, random);

  for (int spin = 0; spin < Repeats("SHARED_SPINS", 6); ++spin) {
    for (SlotsGuest& each : guests) {
      EXPECT_TRUE(each.player.Tap("SpinControls/Spin"));
      each.game.Send(R"({"do":"advance","seconds":3})");
    }
    if (spin % 2) {
      usleep(static_cast<useconds_t>(random() % 20'000));
      evening.RestartServer();
    }
    for (SlotsGuest& each : guests) each.game.Answer();
    for (SlotsGuest& each : guests) each.player.EndBet();
  }
  for (SlotsGuest& each : guests) evening.Compare(each.player, each.id);

  guests[0].game.Signal(SIGKILL);
  guests[0].game.End();  // else its folder may still be in use
  SlotsGuest again(evening, 1001, random);
  evening.Compare(again.player, 1001);
  guests[1].player.Advance(30);  // his line is back
  const Json gems = Evening::Seen(again.player)["gem"];
  EXPECT_EQ(evening.Tell(R"({"push":[{"type":"sync_balance_values","gem":7}],"player":1002})")["reached"], 1);
  for (int look = 0; look < 50 && Evening::Seen(guests[1].player)["gem"] != 7; ++look)
    guests[1].player.Advance(1);
  EXPECT_EQ(Evening::Seen(guests[1].player)["gem"], 7);
  again.player.Advance(2);
  EXPECT_EQ(Evening::Seen(again.player)["gem"], gems);
  for (const SlotsGuest& each : guests) std::cout << evening.Totals(each.id) << '\n';
}

// ROUNDS=30 for the long form. They stay at their machines: nothing but what they hear puts a balance right.
TEST(SlotMachine, IsPlayedByThreeWhoHearWhatTheyHaveAtAnyMoment) {
  const int seed = Repeats("SEED", 1), rounds = Repeats("ROUNDS", 2);
  std::mt19937_64 random(seed);
  const LivelyHouse house;
  Evening evening(house, seed, 10);
  std::deque<SlotsGuest> guests;
  for (int id : {1001, 1002, 1003}) guests.emplace_back(evening, id, random);
  for (int round = 0; round < rounds && !HasFailure(); ++round) {
    SCOPED_TRACE(testing::Message() << "SEED=" << seed << ", round " << round);
    for (int tap = 0; tap < 90; ++tap) {
      SlotsGuest& each = guests[tap % 3];
      auto tell = [&](const char* on, const char* what) {
        evening.Tell(fmt::format(R"({{"on":"{}","player":{}{}}})", on, each.id, what));
      };
      each.player.Play();
      if (random() % 4 == 0) tell("balance", "");
      if (random() % 20 == 0) tell("", R"(,"delay":2)");
      if (random() % 20 == 0) tell(random() % 2 ? "double_win" : "re_free", R"(,"answer":422)");
    }
    for (SlotsGuest& each : guests) evening.Compare(each.player, each.id);
  }
}

// With the server inside the program.
TEST(SlotMachine, BringsTheSameWithTheSameSeed) {
  auto play = [](const char* seed) {
    std::mt19937_64 random(1);
    app::Game game({"--clock", "fast", "--seed", seed, "--scene", "shell/login"});
    RandomPlayer player(game, random);
    player.Do(Json::Object({{"do", "server"}, {"time", RunningServer::noon}}));
    player.Enter();
    for (int spin = 0; spin < 5; ++spin) {
      player.Tap("SpinControls/Spin");
      player.EndBet();
    }
    std::string seen = Evening::Seen(player).Write();
    for (Json each : player.Do(Json::Parse(R"({"do":"tree","under":{"path":"Machine/Reels"}})"))["objects"]) {
      seen += each["path"].Text();
    }
    EXPECT_THAT(seen, testing::HasSubstr("Reel5"));
    return seen;
  };
  const std::string first = play("5");
  EXPECT_EQ(play("5"), first);
  EXPECT_NE(play("6"), first);
}

// How many have been played, and how many there are; 0 when he sees none.
std::pair<int, int> FreeSpins(RandomPlayer& player) {
  const std::string text = player.Read("FreeSpins/Panel/Text");
  std::pair<int, int> spins;
  std::sscanf(text.c_str(), "%*[^0-9]%d/%d", &spins.first, &spins.second);
  return spins;
}

TEST(SlotMachine, GoesOnWithItsFreeSpins) {
  std::mt19937_64 random(5);
  const LivelyHouse house;
  const Evening evening(house, 5);
  std::pair<int, int> last;
  for (int kills = 0; kills <= 4; ++kills) {
    app::Game game = evening.StartGame();
    RandomPlayer player(game, random);
    player.Enter();
    std::pair<int, int> now = FreeSpins(player);
    if (kills) {
      // The one that was on the reels may not have come to its result.
      EXPECT_THAT(now.first, testing::AnyOf(last.first - 1, last.first));
      EXPECT_GE(now.second, last.second);
    }
    // The next is on the reels, and not the last one.
    for (last = now; now == last || now.first >= now.second; now = FreeSpins(player)) player.Play();
    last = now;
    game.Signal(SIGKILL);
  }
}

TEST(SlotMachine, SpinsOnAndOnWithoutGrowth) {
  // Windows that he is shown, such as those of free spins and offers, are kept for the next time. After so
  // many spins he has seen all but one or two. A shorter run keeps to a luck that shows him few.
  constexpr int spinsToSeeMost = 700;
  const int spins = Repeats("SPINS", 100), seed = spins > spinsToSeeMost ? Repeats("SEED", 3) : 3;
  std::mt19937_64 random(seed);
  const RichHouse house;
  const Evening evening(house, seed);
  app::Game game = evening.StartGame();
  RandomPlayer player(game, random);
  player.Enter();
  auto stats = [&] { return player.Do(Json::Object({{"do", "stats"}})); };
  Json before;
  for (int spin = 1; spin <= spins; ++spin) {
    ASSERT_TRUE(player.Tap("SpinControls/Spin"));
    player.EndBet();
    if (spin == spins / 10) before = stats();
    if (spin == spinsToSeeMost) before.Set("objects", stats()["objects"]);
  }
  const Json after = stats();
  std::cout << before << '\n' << after << '\n';

  // The last win may still be shown.
  struct {
    const char* of;
    double most;
  } growths[] = {{"objects", spins > spinsToSeeMost ? 200. : 400.},
                 {"tasks", 5},
                 {"subscriptions", 30},
                 {"tweens", 20},
                 {"memory_mb", 8}};
  for (auto& [of, most] : growths) {
    if (keepsFreedMemory && of == std::string("memory_mb")) continue;
    EXPECT_LE(after[of].Real(), before[of].Real() + most) << of;
  }

  evening.Compare(player);
  EXPECT_TRUE(player.Tap("Top/Leave"));
  EXPECT_EQ(player.Do(Json::Parse(R"({"do":"wait","for":{"path":"Content/lucky_harbor"}})"))["ok"], true);
  EXPECT_EQ(game.End(), 0);
  EXPECT_THAT(evening.Log(), testing::Not(testing::HasSubstr("ERROR")));
}

}  // namespace
}  // namespace tidewheel::play
