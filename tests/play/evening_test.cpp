#include <gmock/gmock.h>

#include <cmath>
#include <sstream>

#include "tests/play/roamer.h"
#include "tests/play/running_server.h"
#include "tests/server/house.h"
#include "tests/tour.h"
#include "tests/whole_game.h"

namespace tidewheel::play {
namespace {

// Where every door is open to him.
struct OpenHouse : server::House {
  OpenHouse() {
    Change("player.json", [](const Json& player) {
      player.Set("balance", Json::Parse(R"({"coin": 900000000, "gem": 100000, "box": 20, "chip": 50000})"));
      player["level"].Set("level", 20);
      player["vip"].Set("vip_level", 4);
    });
    for (auto [game, rules] : HouseGames().Members()) {
      Change("games/" + std::string(game) + ".json",
             [](const Json& open) { open["info"].RemoveMember("coming_in"); });
    }
  }
};

// A player and his phone.
class Guest {
 public:
  Guest(const RunningServer& server, Roamer mind, const char* size, const char* recording)
      : roamer(std::move(mind)), _server(server), _size(size), _recording(recording) {
    Restart();
  }

  // Kills the game if it runs, and finds the lobby.
  void Restart() {
    if (game) {
      game->Send(R"({"do":"advance","seconds":10})");
      game->Signal(SIGKILL);
    }
    game.emplace(
        std::vector<std::string>{"--clock", "fast", "--server", _server.url, "--data", _phone.PathOf("data"),
                                 "--size", _size, "--recording", _recording, "--scene", "shell/login"},
        _phone.PathOf("log"));
    game->Do(R"({"do":"phone","set":"ad","to":{"ends":"Rewarded"}})");
    game->Do(R"({"do":"wait","for":{"path":"TopBar"},"seconds":10})");
    roamer.GoHome(*game);
    _id = _server.Kept("player")["profile"]["id"];
  }

  // He hears of it at his next sign-in.
  void Asks(const char* call, const char* fields) {
    EXPECT_FALSE(
        _server.Do(Json::Object({{"call", call}, {"fields", Json::Parse(fields)}, {"player", _id}}).Write())
            .IsNone())
        << call;
  }
  void SleepsANight() {
    const Json day = Json::Object({{"day", _server.Kept("wheel", _id)["day"].Integer() - 1}});
    _server.Do(Json::Object({{"kept", "wheel"}, {"set", day}, {"player", _id}}).Write());
  }

  // Now and then he hears what he has, whatever he does, and a call of his is late or refused.
  void IsDisturbed(std::mt19937_64& luck) {
    auto tell = [&](const char* on, Json what) {
      what.Set("on", on);
      what.Set("player", _id);
      _server.Do(what.Write());
    };
    if (luck() % 3 == 0) tell("balance", Json::Object());
    if (luck() % 10 == 0) tell("", Json::Object({{"delay", 2}}));
    const char* payments[] = {"gifts/send_to_user", "transfers",    "deposit",       "donate",
                              "exchange_chip",      "exchange_box", "notifications", "unlock",
                              "withdraw_box",       "collect"};
    if (luck() % 10 == 0) tell(payments[luck() % std::size(payments)], Json::Object({{"answer", 422}}));
  }

  // What a sign-in brings, such as a charge of the last run, may have windows to go through first; and the
  // amounts in the bar roll.
  void ExpectTheServersBalance() {
    Json seen, kept;
    std::string shown, expected;
    for (int tries = 0; tries < 10 && (tries == 0 || seen != kept || shown != expected); ++tries) {
      game->Do(R"({"do":"advance","seconds":3})");
      roamer.GoHome(*game);
      kept = _server.Kept("player", _id)["balance"];
      seen = game->Do(R"({"do":"stats"})")["balance"];
      expected = kept["coin"].Text() + " " + kept["gem"].Text();
      shown = Amount("Coins") + " " + Amount("Gems");
    }
    EXPECT_EQ(seen, kept) << _server.Kept("totals", _id) << roamer.Trail();
    EXPECT_EQ(shown, expected);
  }

  // Those that a lost call doesn't explain.
  std::vector<std::string> Errors() const {
    std::vector<std::string> errors;
    std::istringstream log(_phone.Read("log").value_or(""));
    for (std::string line; std::getline(log, line);) {
      const bool isOfACall = (line.find("NetworkError") != line.npos && line.find("timeout") == line.npos) ||
                             line.ends_with("[SlotsService] confirm failed.");
      if (line.starts_with("ERROR") && !isOfACall) errors.push_back(line);
    }
    return errors;
  }

  Roamer roamer;
  std::optional<app::Game> game;

 private:
  std::string Amount(const std::string& purse) {
    std::string text =
        game->Do(R"({"do":"tree","under":{"path":"TopBar/)" + purse + R"(/Amount"}})")["objects"][0]["text"]
            .Text();
    std::erase(text, ',');
    return text;
  }

  const RunningServer& _server;
  const std::string _size, _recording;
  const TemporaryFolder _phone;
  Json _id;
};

// Of the games that none of them has been in.
std::vector<std::string> Unseen(const Roamer::Lore& lore) {
  std::vector<std::string> scenes;
  for (auto [name, game] : HouseGames().Members()) {
    const std::string scene = "games/" + std::string(name) + "/main";
    if (!lore.seen.contains(scene)) scenes.push_back(scene);
  }
  return scenes;
}

constexpr int wholeEvening = 30;  // rounds, in which they get to every game

// ROUNDS=30 for a whole evening; SEED for another.
void SpendAnEvening(bool isStrict) {
  const int rounds = Repeats("ROUNDS", 2), seed = Repeats("SEED", 1);
  std::mt19937_64 luck(seed);
  OpenHouse house;
  house.Write("strict.json", isStrict ? "true" : "false");
  const RunningServer server(house.path, {"--lose", "10", "--seed", std::to_string(seed)});
  Roamer::Lore lore;
  Guest guests[] = {{server, {seed * 3u, lore}, "1280x720", "off"},
                    {server, {seed * 3u + 1, lore}, "720x1280", "off"},
                    {server, {seed * 3u + 2, lore}, "640x360", rounds >= wholeEvening ? "on" : "off"}};
  // Few would get so far by chance: one leads a club, and another is in it.
  guests[0].Asks(
      "POST clubs",
      R"({"name": "Gulls", "description": "Ahoy", "icon": "{}", "guard_day": 7, "join_type": 0, "join_level": 1})");
  guests[1].Asks("POST clubs/101/club_memberships", "{}");
  auto roam = [&](Guest& guest) {
    guest.IsDisturbed(luck);
    guest.roamer.Roam(*guest.game);
    ASSERT_THAT(guest.Errors(), testing::IsEmpty()) << guest.roamer.Trail();
  };
  const size_t games = Unseen(lore).size();
  for (int round = 0; round < rounds && !testing::Test::HasFailure(); ++round) {
    SCOPED_TRACE(testing::Message() << "SEED=" << seed << ", round " << round);
    for (int step = 0; step < std::min(15 + 5 * round, 40); ++step) {
      for (Guest& guest : guests) ASSERT_NO_FATAL_FAILURE(roam(guest));
    }
    if (!isStrict) {
      for (Guest& guest : guests) guest.ExpectTheServersBalance();
    }
    if (round % 4 == 3) guests[round % 3].SleepsANight();
    guests[round % 3].Restart();
    guests[round % 3].ExpectTheServersBalance();
    // They get on with the games as they do with the evening, however many there are.
    const size_t due = rounds < wholeEvening ? round + 1 : games * (round + 1) / rounds;
    for (int visit = 1; visit < 30 && games - Unseen(lore).size() < due; ++visit) {
      Guest& next = guests[(round + visit) % 3];
      next.roamer.TryNewGame(*next.game);
      for (int step = 0; step < 5; ++step) ASSERT_NO_FATAL_FAILURE(roam(next));
    }
  }
  for (Guest& guest : guests) {
    EXPECT_THAT(guest.Errors(), testing::IsEmpty());
  }
  const Json losses = server.Do(R"({"losses":true})");
  const double calls = losses["calls"].Real();
  EXPECT_NEAR(losses["lost"].Real(), calls / 10, std::sqrt(calls) + 1);
  EXPECT_GT(losses["lost"].Integer(), 0);
  if (rounds >= wholeEvening && !testing::Test::HasFailure()) EXPECT_THAT(Unseen(lore), testing::IsEmpty());
  std::cout << losses["lost"] << " of " << calls << " calls were lost; they have seen";
  for (const std::string& each : lore.seen) std::cout << ' ' << each;
  std::cout << '\n';
}

TEST(AnEvening, ThreePlayersRoamAServerThatLosesCallsAndAreKilledNowAndThen) { SpendAnEvening(false); }

// There a lost answer may leave them with a guess, until their next start.
TEST(AnEvening, InAStrictHouseTheyHaveWhatTheyShouldAfterEachStart) { SpendAnEvening(true); }

}  // namespace
}  // namespace tidewheel::play
