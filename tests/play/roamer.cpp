#include "tests/play/roamer.h"

#include <algorithm>

namespace tidewheel::play {
namespace {

constexpr int longestWayHome = 600;  // seconds; free spins have to end first

Json Command(app::Game& game, const Json& command) {
  Json answer = game.Do(command.Write());
  if (answer.IsNone()) throw std::runtime_error("the game has ended by itself: " + command.Write());
  return answer;
}

void Wait(app::Game& game, double seconds) {
  Command(game, Json::Object({{"do", "advance"}, {"seconds", seconds}}));
}

bool LeadsOut(std::string_view path) {
  const auto name = path.substr(path.rfind('/') + 1);
  return name == "Close" || name == "Leave" || name == "Back" || name == "Collect" || name == "Skip" ||
         name == "Ok" || name == "shezhi" || name == "fanhui" || name == "next";
}

}  // namespace

Roamer::Screen Roamer::Look(app::Game& game) {
  Screen screen;
  std::map<std::string, size_t> counts;
  for (Json object : Command(game, Json::Object({{"do", "tree"}}))["objects"]) {
    const std::string path = object["path"].Text();
    const size_t index = counts[path]++;
    if (path.find('/') == path.npos) {
      _seen.insert(path);
      screen.roots += " " + path;
    }
    if (object["enabled"] != true) continue;
    for (Json component : object["components"]) {
      using enum Thing::Kind;
      if (component == "Button" || component == "Toggle" || component == "Slider" ||
          component == "Dropdown") {
        screen.things.push_back({button, path, index});
      } else if (component == "InputField") {
        screen.things.push_back({field, path, index});
      } else if (component == "ScrollArea" || component == "RecyclingList") {
        screen.things.push_back({list, path, index});
      }
    }
  }
  return screen;
}

bool Roamer::Use(app::Game& game, const Thing& thing) {
  static constexpr const char* texts[] = {"hi", "150000000", "FOX7", "<b>你好</b> 😀", " "};
  const Json command =
      Json::Object({{"do", "tap"}, {"on", Json::Object({{"path", thing.path}, {"index", thing.index}})}});
  if (thing.kind == Thing::Kind::field) {
    command.Set("do", "type");
    command.Set("text", texts[_random() % std::size(texts)]);
  } else if (thing.kind == Thing::Kind::list) {
    command.Set("do", "drag");
    command.Set("to", Json::Array({_random() % 720, _random() % 720}));
  }
  return Command(game, command)["ok"] == true;
}

bool Roamer::UseOneOf(app::Game& game, std::vector<Thing> things) {
  std::ranges::shuffle(things, _random);
  std::ranges::stable_sort(things, {}, [this](const Thing& thing) { return _tries[thing.path]; });
  auto used = std::ranges::find_if(things, [&](const Thing& thing) { return Use(game, thing); });
  if (used == things.end()) return false;
  _trail.push_back(used->path);
  if (_trail.size() > 12) _trail.pop_front();
  // He is in no hurry to get out, and a list may have more to show.
  _tries[used->path] += used->kind == Thing::Kind::list ? 1 : LeadsOut(used->path) ? 4 : 2;
  return true;
}

std::string Roamer::Trail() const {
  std::string lines;
  for (const std::string& path : _trail) lines += "\n  " + path;
  return lines;
}

void Roamer::Roam(app::Game& game) {
  UseOneOf(game, Look(game).things);
  Wait(game, static_cast<double>(_random() % 100) / 50);
}

void Roamer::GoHome(app::Game& game) {
  for (int second = 0; second < longestWayHome; ++second) {
    Screen screen = Look(game);
    if (screen.roots.ends_with(" Lobby")) return;
    std::vector<Thing> waysOut;
    std::ranges::copy_if(screen.things, std::back_inserter(waysOut),
                         [](auto& thing) { return LeadsOut(thing.path); });
    // A pick or a choice may have to be made first; but he begins no new bet.
    std::erase_if(screen.things,
                  [](const Thing& thing) { return thing.path.find("Bars/") != thing.path.npos; });
    if (!UseOneOf(game, waysOut) || second % 4 == 3) UseOneOf(game, screen.things);
    Wait(game, 1);
  }
  throw std::runtime_error("he finds no way to the lobby from" + Look(game).roots + Trail());
}

}  // namespace tidewheel::play
