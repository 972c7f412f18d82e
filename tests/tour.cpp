/*
 * Plays through the games by sending JSON commands to a driver and reading its answers. Steps that
 * must work go through Do, which throws when the answer is not ok; steps that may not be possible
 * go through Shows and TryTap, which give back a bool. Enter finds a game's tile and opens it,
 * BetUntilItIsBooked tries whatever way of betting is there until the server's balance moves, and
 * Leave presses on until the lobby's top bar shows. Waiting is done by the driver's clock, through
 * Pass and AwaitEndOf.
 */
#include "tests/tour.h"

#include <fmt/core.h>

#include <filesystem>
#include <set>
#include <stdexcept>
#include <vector>

#include "engine/platform/folder.h"

namespace tidewheel {
namespace {

Json ContentFile(const std::string& file) { return Json::Parse(Folder("content").Read(file).value()); }

Json Path(std::string_view path) { return Json::Object({{"path", path}}); }

bool IsDownloaded(std::string_view game) { return !HouseGames()[game]["lobby_content"].IsNone(); }

}  // namespace

const Json& HouseGames() {
  // Read once, at the first call, from a path relative to the working directory. The set sorts the
  // names, because a directory iterator gives them in no certain order.
  static const Json games = [] {
    std::set<std::string> names;
    for (const auto& entry : std::filesystem::directory_iterator("content/server/games"))
      names.insert(entry.path().stem());
    const Json all = Json::Object();
    for (const std::string& name : names) all.Set(name, ContentFile("server/games/" + name + ".json"));
    return all;
  }();
  return games;
}

std::string TitleOf(std::string_view game) {
  const char* folder = IsDownloaded(game) ? "server/offered/games" : "games";
  return ContentFile(fmt::format("{}/{}/game.json", folder, game))["title"]["En"].Text();
}

void Tour::BecomeARegular() {
  // The number of entries serves as the last level: a file with 50 entries gives level 50.
  const Json level = Json::Object({{"level", ContentFile("server/levels.json").Size()}});
  Do(Json::Object({{"do", "server"}, {"kept", "player"}, {"set", Json::Object({{"level", level}})}}));
  Do(Json::Parse(R"({"do":"server","kept":"house","set":{"opened":0}})"));
}

void Tour::TapTile(std::string_view game, const std::string& shelf, const std::string& name) {
  const Json tile = Json::Object({{"path", name}, {"text", TitleOf(game)}});
  // A tile can show and still lie beyond the edge, so its left side has to be between -100 and
  // 1100 before it is tapped.
  auto isInReach = [&] {
    TryTap("DialogWindow/Panel/Buttons/Ok");  // he may be told what he has won elsewhere meanwhile
    if (!Shows(tile)) return false;
    const double left = Do(Json::Object({{"do", "tree"}, {"under", tile}}))["objects"][0]["rect"][0].Real();
    return left > -100 && left < 1100;
  };
  // Up to ten drags to the left, then up to ten back. Once the tile is in reach, the second way
  // ends at its first check. If it never comes into reach, the Tap below still tries and throws if
  // that fails.
  for (const char* way : {R"("from":[1150,400],"to":[130,400])", R"("from":[130,400],"to":[1150,400])"}) {
    const Json drag =
        Json::Parse(fmt::format(R"({{"do":"drag","on":{},{},"hold":0.5}})", Path(shelf).Write(), way));
    for (int drags = 0; drags < 10 && !isInReach(); ++drags) Do(drag);
  }
  Pass(1);
  Tap(tile);
  Pass(2);
}

void Tour::Enter(std::string_view game) {
  const Json level = Json::Object({{"component", "shell.GameLevelSelectionButton"}});
  TapTile(game);
  // The first tap may only have fetched the game. If the lobby still shows and offers no level, a
  // second tap opens it.
  if (IsDownloaded(game) && Shows(Path("TopBar")) && !Shows(level)) TapTile(game);
  // Without the top bar he is already inside and there is nothing left to choose.
  if (Shows(Path("TopBar"))) Tap(Shows(Path("Rooms")) ? Path("Enter") : level);
}

void Tour::BetUntilItIsBooked() {
  AwaitEndOf("TopBar");
  AwaitEndOf("Transition");
  Pass(3);

  // A seat may be taken before he is there, a round may be under way, a bet may win just what it has cost.
  const int64_t before = Funds();
  // The server's funds are the measure, not what the screen shows, so a bet counts when the server
  // has booked it.
  for (int tries = 0; Funds() == before; ++tries) {
    if (tries == 30) throw std::runtime_error("the server books no bet");
    if (TryTap("Join")) {  // one of the room's groups
      Pass(2);
      TryTap("Sit/Button");
      Pass(2);
    }
    // Tried in order until one works. At a table the chip has to be picked before the area is
    // tapped, and a failed pick skips the area.
    const bool bets =
        TryTap("Spin") || TryTap("Free") || TryTap("Water") || (TryTap("TrayChip") && TryTap("Areas/Banker"));
    // Goes through the seats 0, 1, 2 and round again, in case one is taken.
    if (!bets && TryTap("Sit/Button", tries % 3)) {
      Pass(8);
    } else if (!bets && Shows(Path("SpinControls"))) {
      TakeAnOffer(tries);  // a bonus is left from his last visit
    }
    // After a bet it waits up to 30 x 2 seconds for the booking; without one, just 2 before the
    // next try.
    for (int waits = bets ? 30 : 1; waits > 0 && Funds() == before; --waits) Pass(2);
  }
}

void Tour::Leave() {
  for (size_t tries = 0; !Shows(Path("TopBar")); ++tries) {
    if (tries == 100) throw std::runtime_error("there is no way back to the lobby");
    // When no way out can be pressed, something else may have to be answered first, so an offered
    // button is tried instead.
    if (!TryTap("Leave") && !TryTap("shezhi") && !TryTap("LeaveSeat")) TakeAnOffer(tries);
    Pass(3);
  }
  AwaitEndOf("Transition");
  Pass(6);
  AwaitEndOf("Ticker/Strip", 300);  // it tells of great wins
}

void Tour::Pass(double seconds) { Do(Json::Object({{"do", "advance"}, {"seconds", seconds}})); }

Json Tour::Do(const Json& command) {
  const Json answer = _drive(command);
  if (answer["ok"] != Json(true)) throw std::runtime_error(command.Write() + ": " + answer.Write());
  return answer;
}

bool Tour::Shows(const Json& selector) {
  // Asks the driver to wait 0 seconds for the object to be gone; when that fails, it is there.
  return _drive(Json::Object({{"do", "wait"}, {"for", selector}, {"gone", true}, {"seconds", 0}}))["ok"] ==
         Json(false);
}

void Tour::Tap(const Json& selector) { Do(Json::Object({{"do", "tap"}, {"on", selector}})); }

bool Tour::TryTap(std::string_view path, int index) {
  const Json selector = Json::Object({{"path", path}, {"index", index}});
  // Checked first because Do throws on a failed command and the object is read from its answer.
  // The tap itself goes to the driver directly, so a failure gives false instead of ending the
  // tour.
  if (!Shows(selector)) return false;
  if (Do(Json::Object({{"do", "tree"}, {"under", selector}}))["objects"][0]["enabled"] != Json(true))
    return false;
  return _drive(Json::Object({{"do", "tap"}, {"on", selector}}))["ok"] == Json(true);
}

void Tour::TakeAnOffer(size_t turn) {
  std::vector<std::string> offered;
  for (const Json& each : Do(Json::Object({{"do", "tree"}}))["objects"]) {
    const std::string path = each["path"].Text();
    const bool isButton = each["components"].Write().find(R"("Button")") != std::string::npos;
    if (isButton && each["enabled"].Boolean() && path.find("/Bars/") == std::string::npos)
      offered.push_back(path);
  }
  // `turn` moves the choice along so that a button without effect doesn't hold him up: with 3
  // buttons, turn 4 presses the second.
  if (!offered.empty()) TryTap(offered[turn % offered.size()]);
}

void Tour::AwaitEndOf(const char* path, double seconds) {
  Do(Json::Object({{"do", "wait"}, {"for", Path(path)}, {"gone", true}, {"seconds", seconds}}));
}

int64_t Tour::Funds() {
  const Json balance = Do(Json::Parse(R"({"do":"server","kept":"player"})"))["kept"]["balance"];
  // The three are summed so that callers needn't know which currency a game takes.
  return balance["coin"].Integer() + balance["chip"].Integer() + balance["gem"].Integer();
}

}  // namespace tidewheel
