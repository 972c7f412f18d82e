#include <fmt/core.h>
#include <gmock/gmock.h>

#include <cmath>
#include <sstream>

#include "tests/play/neighbours.h"
#include "tests/play/roamer.h"
#include "tests/play/running_server.h"
#include "tests/play/sight.h"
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
    Change("giving.json", [](const Json& giving) { giving.Set("first_money", Json::Object()); });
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
    game->Do(R"({"do":"wait","for":{"path":"TopBar"},"seconds":30})");
    roamer.GoHome(*game);
    const Json profile = _server.Kept("player")["profile"];
    _id = profile["id"];
    _language = profile["locale"];
  }

  void Asks(const char* call, const char* fields) {
    Hears(Json::Array());  // since he is told what he has when he begins to listen
    const Json asked = Json::Object({{"call", call}, {"fields", Json::Parse(fields)}, {"player", _id}});
    const Json events = _server.Do(asked.Write())["answer"]["events"];
    ASSERT_TRUE(events.IsArray()) << call;
    Hears(events);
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
    if (luck() % 5 == 0) {
      const Json words = Json::Parse(R"([{"type":"render_dialog","content":"Ahoy"}])");
      _server.Do(Json::Object({{"push", words}, {"player", _id}}).Write());
    }
    const char* payments[] = {"gifts/send_to_user", "transfers", "deposit",      "donate", "exchange_chip",
                              "exchange_box",       "unlock",    "withdraw_box", "collect"};
    if (luck() % 10 == 0) tell(payments[luck() % std::size(payments)], Json::Object({{"answer", 422}}));
  }

  // At a machine, he has it play by itself.
  void StartAutoSpin() {
    if (game->Do(R"({"do":"tap","on":{"path":"SpinControls/Spin"},"hold":1.2})")["ok"] != true) return;
    Advance(0.5);
    game->Do(R"({"do":"tap","on":{"path":"Times/500"}})");
  }
  // It only does so for who can end it, or close what keeps him from that.
  void ExpectNoBetBehindHisBack() {
    std::string left = AutoSpinsLeft();
    for (int looks = 0; looks < 50 && left != "" && !CanEndAutoSpin(); ++looks) {
      Advance(0.1);
      const std::string before = std::exchange(left, AutoSpinsLeft());
      if (left != "" && left != before && !CanEndAutoSpin())
        ADD_FAILURE() << "a bet has started: " << Touch("SpinControls/Auto")["error"] << roamer.Trail();
    }
  }

  // From the lobby he does something that others see, too, while they go on.
  void RunsAnErrand(std::mt19937_64& luck, const std::function<void()>& meanwhile) {
    auto any = [&luck](const char* row) { return row + ("#" + std::to_string(luck() % 4)); };
    const std::string group = std::string("Chats/Content/Row/Title=") + Neighbours::groupName;
    const std::vector<std::string> errands[] = {
        {"chat/Chat", group, "Main/Manage", "Buttons/Invite", any("Friends/Content/Row"),
         "ChatInviteView/Panel/Content/Buttons/Ok"},
        {"chat/Chat", any("Chats/Content/Row"), "Main/Manage", "Buttons/Quit", "Buttons/Ok"},
        {"friends/Friends", "FriendTab", "Row/Accept"},
        {"club/Clubs", "Panel/Home", "Tabs/Tab#4", "Row/Accept"},
        {"club/Clubs", "Panel/Home", "Tabs/Tab#2", "Bank/Deposit", "Coin/Slider", "Buttons/Ok"},
        {"tasks/Tasks", "Row/Collect"},
    };
    roamer.GoHome(*game);
    for (const std::string& step : errands[luck() % std::size(errands)]) {
      for (int tries = 0; tries < 5 && !Take(*game, step); ++tries) Advance(0.2);
      meanwhile();
      Advance(0.1);
    }
  }

  // What a sign-in brings, such as a charge of the last run, may have windows to go through first; and the
  // amounts in the bar roll.
  void ExpectTheServersBalance() {
    Json seen, kept;
    std::string shown, expected;
    for (int tries = 0; tries < 10 && (tries == 0 || seen != kept || shown != expected); ++tries) {
      Advance(3);
      roamer.GoHome(*game);
      kept = _server.Kept("player", _id)["balance"];
      seen = game->Do(R"({"do":"stats"})")["balance"];
      expected = kept["coin"].Text() + " " + kept["gem"].Text();
      shown = Amount("Coins") + " " + Amount("Gems");
    }
    EXPECT_EQ(seen, kept) << _server.Kept("totals", _id) << roamer.Trail();
    EXPECT_EQ(shown, expected);
  }

  // A new start has all from the server. So at rest he sees the same before it and behind: the badges, or
  // else what the windows tell, which reads some of what those are for.
  void ExpectTheSameAfterARestart(bool inWindows) {
    // His clock stands still while the others play, and some prices fall by the hour: so he looks at the same
    // time, that of the server's last call.
    const Json calls = _server.Do(R"({"received":""})")["received"];
    const auto time = std::llround(calls[calls.Size() - 1]["time"].Real());
    auto look = [&](auto see) {
      Hears(Json::Array({Json::Object({{"type", "sync_server_time"}, {"time", time}})}));
      Rest();
      return see(*game);
    };
    Advance(15);  // what is in doubt may be asked for only after a pause
    Sight windows = inWindows ? look(SeeAll) : Sight(), lobby = look(SeeLobby);
    // What somebody wrote whom he has blocked since is hidden only then.
    if (_server.Kept("blocked", _id)["list"].Size() > 0) {
      lobby.clear();  // it counts what is unread
      std::erase_if(windows, [](const auto& window) {
        return window.first.starts_with("chat ") || window.first.ends_with("UserTab");
      });
    }
    const Json language = _language;
    Restart();
    if (_language != language) {  // what he was told before stays in the old one
      for (const char* news : {"club/Clubs", "Broadcasts/Entrance UserTab SystemTab"}) windows.erase(news);
    }
    const std::string difference =
        Difference(lobby, look(SeeLobby)) + Difference(windows, inWindows ? look(SeeAll) : Sight());
    if (!difference.empty())
      ADD_FAILURE() << "before (-) and after (+) a new start he sees" << difference << roamer.Trail();
  }

  // In the lobby, when all that was on its way has come, and what waits for the lobby.
  void Rest() {
    do {
      Advance(3);
      roamer.GoHome(*game);
    } while (game->Do(R"({"do":"tree","under":{"path":"GiftScreenEffect"}})")["ok"] == true);
  }

  const Json& Id() const { return _id; }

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
  std::string AutoSpinsLeft() {
    return game->Do(R"({"do":"tree","under":{"path":"SpinControls/Auto/Times"}})")["objects"][0]["text"]
        .Text();
  }
  // Presses nothing, since the finger moves on.
  Json Touch(const char* path, int index = 0) {
    return game->Do(
        fmt::format(R"({{"do":"drag","on":{{"path":"{}","index":{}}},"to":[0,0]}})", path, index));
  }
  bool CanEndAutoSpin() {
    const Json touch = Touch("SpinControls/Auto");
    if (touch["ok"] == true) return true;
    // A tap there shows a film's controls, or ends a profile's menu.
    const std::string why = touch["error"].Text();
    if (why.find("/TapArea") != why.npos || why.find("Menu/Dimmer") != why.npos) return true;
    int windows = 0;
    for (Json object : game->Do(R"({"do":"tree"})")["objects"]) {
      if (object["path"].Text().ends_with("/Close") && Touch("Close", windows++)["ok"] == true) return true;
    }
    return false;
  }
  // As soon as his game listens.
  void Hears(const Json& events) {
    const Json told = Json::Object({{"push", events}, {"player", _id}});
    for (int tries = 0; _server.Do(told.Write())["reached"] == 0; ++tries) {
      if (tries == 100) throw std::runtime_error("his game no longer listens to the server");
      Rest();
    }
  }
  void Advance(double seconds) { game->Do(Json::Object({{"do", "advance"}, {"seconds", seconds}}).Write()); }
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
  Json _id, _language;  // at his last start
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

// Answers and messages take up to so many ms, and one call in so many is lost. It is never 0 ms: on a server
// without any, time stands still for who awaits an answer, and the games only learn of a change later.
void SetLine(const RunningServer& server, int lag, int lose) {
  server.Do(Json::Object({{"lag", lag}}).Write());
  server.Do(Json::Object({{"lose", lose}}).Write());
}

// ROUNDS=30 for a whole evening; SEED for another.
void SpendAnEvening(bool isStrict) {
  const int rounds = Repeats("ROUNDS", 2), seed = Repeats("SEED", 1);
  std::mt19937_64 luck(seed);
  OpenHouse house;
  house.Write("strict.json", isStrict ? "true" : "false");
  const RunningServer server(house.path, {"--lag", "1", "--seed", std::to_string(seed)});
  Roamer::Lore lore;
  Guest guests[] = {{server, {seed * 3u, lore}, "1280x720", "off"},
                    {server, {seed * 3u + 1, lore}, "720x1280", "off"},
                    {server, {seed * 3u + 2, lore}, "640x360", rounds >= wholeEvening ? "on" : "off"}};
  // Few would get so far by chance: one leads a club, and another is in it.
  guests[0].Asks(
      "POST clubs",
      R"({"name": "Gulls", "description": "Ahoy", "icon": "{}", "guard_day": 7, "join_type": 0, "join_level": 1})");
  guests[1].Asks("POST clubs/101/club_memberships", "{}");
  const Neighbours neighbours(server, {guests[0].Id(), guests[1].Id(), guests[2].Id()});
  auto roam = [&](Guest& guest) {
    guest.IsDisturbed(luck);
    neighbours.Bother(guest.Id(), luck);
    if (luck() % 2 == 0) guest.StartAutoSpin();
    guest.roamer.Roam(*guest.game);
    guest.ExpectNoBetBehindHisBack();
    ASSERT_THAT(guest.Errors(), testing::IsEmpty()) << guest.roamer.Trail();
  };
  const size_t games = Unseen(lore).size();
  for (int round = 0; round < rounds && !testing::Test::HasFailure(); ++round) {
    SCOPED_TRACE(testing::Message() << "SEED=" << seed << ", round " << round);
    // In a strict house a lost answer may leave them with a guess, until their next start.
    const bool isSure = !isStrict || round % 2 == 0;
    if (isStrict && isSure && round > 0) {
      for (Guest& guest : guests) guest.Restart();
    }
    SetLine(server, 400, isStrict && isSure ? 0 : 10);
    for (int step = 0; step < std::min(5 * (round + 1), 40); ++step) {
      for (Guest& guest : guests) ASSERT_NO_FATAL_FAILURE(roam(guest));
    }
    Guest& tired = guests[round % 3];
    for (int errand = 0; errand < std::min(2 * (round + 1), 8); ++errand)
      tired.RunsAnErrand(luck, [&] { neighbours.Bother(tired.Id(), luck); });
    SetLine(server, 1, 0);
    if (!isStrict) {
      for (Guest& guest : guests) guest.ExpectTheServersBalance();
    }
    if (isSure) tired.ExpectTheSameAfterARestart(round % 4 == 0 || round % 4 == 3);
    if (round % 4 == 3) tired.SleepsANight();
    if (!isSure || round % 4 == 3) tired.Restart();
    tired.ExpectTheServersBalance();
    SetLine(server, 400, 10);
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
  EXPECT_LT(losses["lost"].Real(), calls / 10 + std::sqrt(calls) + 1);
  if (!testing::Test::HasFailure()) {
    EXPECT_GT(losses["lost"].Integer(), 0);
    if (rounds >= wholeEvening) EXPECT_THAT(Unseen(lore), testing::IsEmpty());
  }
  std::cout << losses["lost"] << " of " << calls << " calls were lost; they have seen";
  for (const std::string& each : lore.seen) std::cout << ' ' << each;
  std::cout << '\n';
}

TEST(AnEvening, ThreePlayersRoamAServerThatLosesCallsAndAreKilledNowAndThen) { SpendAnEvening(false); }

TEST(AnEvening, InAStrictHouseTheyHaveWhatTheyShouldAfterEachStart) { SpendAnEvening(true); }

}  // namespace
}  // namespace tidewheel::play
