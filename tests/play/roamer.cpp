#include "tests/play/roamer.h"

#include <algorithm>
#include <cmath>

namespace tidewheel::play {
namespace {

constexpr int longestWayHome = 600;  // seconds; free spins have to end first
constexpr int longestIdle = 120;     // steps in which nothing can be used
constexpr size_t rowsThatDiffer = 6;

Json Command(app::Game& game, const Json& command) {
  Json answer = game.Do(command.Write());
  if (answer.IsNone()) throw std::runtime_error("the game has ended by itself: " + command.Write());
  return answer;
}

void Wait(app::Game& game, double seconds) {
  Command(game, Json::Object({{"do", "advance"}, {"seconds", seconds}}));
}

int64_t Middle(const Json& rect, size_t axis) { return rect[axis].Integer() + rect[axis + 2].Integer() / 2; }

bool IsNamed(std::string_view path, std::initializer_list<std::string_view> names) {
  return std::ranges::count(names, path.substr(path.rfind('/') + 1)) > 0;
}

// Of the game to which a tile leads.
std::string SceneOf(std::string_view tile) {
  std::string game(tile.substr(tile.rfind('/') + 1));
  std::ranges::transform(game, game.begin(), [](unsigned char each) { return std::tolower(each); });
  return "games/" + game + "/main";
}

bool LeadsOut(std::string_view path) {
  return IsNamed(path, {"Close", "Leave", "Back", "Collect", "Skip", "Ok", "shezhi", "fanhui", "next"});
}

}  // namespace

Roamer::Screen Roamer::Look(app::Game& game) {
  Screen screen;
  std::map<std::string, size_t> counts;
  const Json tree = Command(game, Json::Object({{"do", "tree"}}));
  _lore.seen.insert(screen.scene = tree["scene"].Text());
  for (Json object : tree["objects"]) {
    const std::string path = object["path"].Text();
    const size_t index = counts[path]++;
    if (path.find('/') == path.npos) {
      _lore.seen.insert(path);
      screen.roots += " " + path;
    }
    if (object["enabled"] != true) continue;
    // The bars are the same in all machines, but each machine is worth some spins.
    const std::string name =
        path + (path.ends_with("/Spin") ? tree["scene"].Text() : std::to_string(index % rowsThatDiffer));
    const bool isTile = object["components"].Write().find("GameEntranceClickHandler") != path.npos ||
                        path.ends_with("/fishing") || path.ends_with("/Baccarat");
    auto add = [&](Thing::Kind kind) {
      screen.things.push_back({kind, path, index, object["rect"], name, isTile});
    };
    for (Json component : object["components"]) {
      using enum Thing::Kind;
      if (component == "Button" || component == "Toggle" || component == "Slider" ||
          component == "Dropdown" || path.ends_with("Water")) {
        add(button);
      } else if (component == "InputField") {
        add(field);
      } else if (component.Text().ends_with("Area") || component == "RangeSlider" ||
                 component == "RecyclingList") {
        add(list);
      }
    }
  }
  return screen;
}

bool Roamer::Use(app::Game& game, const Thing& thing) {
  static constexpr const char* texts[] = {"hi", "150000000", "FOX7", "WELCOME", "7", "<b>你好</b> 😀", " "};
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

bool Roamer::Fetch(app::Game& game, const Thing& thing, const std::vector<Thing>& things) {
  for (const Thing& list : things) {
    if (list.kind != Thing::Kind::list || !thing.path.starts_with(list.path + "/")) continue;
    const Json to = Json::Array();
    bool isOutside = false;
    for (size_t axis : {0u, 1u}) {
      const int64_t middle = Middle(list.rect, axis), half = list.rect[axis + 2].Integer() / 2;
      const int64_t away = Middle(thing.rect, axis) - middle;
      isOutside |= std::abs(away) >= half;
      to.Append(std::abs(away) >= half ? middle - away : middle);
    }
    const Json on = Json::Object({{"path", list.path}, {"index", list.index}});
    if (!isOutside ||
        Command(game, Json::Object({{"do", "drag"}, {"on", on}, {"to", to}, {"hold", 0.3}}))["ok"] != true)
      continue;
    Wait(game, 0.5);
    return true;
  }
  return false;
}

const Roamer::Thing* Roamer::UseOneOf(app::Game& game, const std::vector<Thing>& things) {
  for (const Thing& thing : things) {
    if (!Use(game, thing) && !(Fetch(game, thing, things) && Use(game, thing))) continue;
    _trail.push_back(thing.path);
    if (_trail.size() > 12) _trail.pop_front();
    return &thing;
  }
  return nullptr;
}

// 1 for what he has never tried. He is in no hurry to get out.
double Roamer::Worth(const Thing& thing) {
  const Memory& memory = _lore.things[thing.name];
  const double novelty =
      thing.path.ends_with("/Spin") ? std::pow(0.97, memory.tries) : std::pow(0.3, memory.tries);
  return std::max(novelty, memory.promise) * (LeadsOut(thing.path) ? 0.6 : 1);
}

std::string Roamer::Trail() const {
  std::string lines;
  for (const std::string& path : _trail) lines += "\n  " + path;
  return lines;
}

void Roamer::Roam(app::Game& game) {
  Screen screen = Look(game);
  std::ranges::shuffle(screen.things, _random);
  const bool isOnAWhim = _random() % 8 == 0;
  if (!isOnAWhim) {
    std::ranges::stable_sort(screen.things, std::greater(),
                             [this](const Thing& thing) { return Worth(thing); });
  }
  if (const Thing* used = UseOneOf(game, screen.things)) {
    if (!isOnAWhim) _lore.things[_last].promise = 0.9 * Worth(*used);
    ++_lore.things[_last = used->name].tries;
    _idleSteps = 0;
  } else if (++_idleSteps > longestIdle) {
    throw std::runtime_error("he can do nothing in" + screen.roots + Trail());
  }
  Wait(game, 0.1 + static_cast<double>(_random() % 100) / 50);
}

// Through whatever lies before it: a price, a download, the choice of a level or a room.
void Roamer::GoIn(app::Game& game, const Thing& tile) {
  for (int step = 0; step < 20; ++step) {
    Screen screen = Look(game);
    if (screen.scene != "lobby/lobby") return;
    std::erase_if(screen.things, [&](const Thing& thing) {
      return thing.path != tile.path &&
             !IsNamed(thing.path, {"Unlock", "LevelButton", "Enter", "Ok", "Collect"});
    });
    std::ranges::shuffle(screen.things, _random);
    std::ranges::stable_partition(screen.things, [&](const Thing& thing) { return thing.path != tile.path; });
    UseOneOf(game, screen.things);
    Wait(game, 1);
  }
}

void Roamer::TryNewGame(app::Game& game) {
  std::string before;
  for (int page = 0;; ++page) {
    GoHome(game);  // something may have popped up
    const Screen screen = Look(game);
    const Thing* shelf = nullptr;
    std::string tiles;
    for (const Thing& thing : screen.things) {
      if (IsNamed(thing.path, {"loop_scroll_container", "Portrait"})) shelf = &thing;
      if (!thing.isTile) continue;
      tiles += thing.path + thing.rect.Write();
      if (_lore.seen.contains(SceneOf(thing.path))) continue;
      if (!Use(game, thing) && !(Fetch(game, thing, screen.things) && Use(game, thing))) continue;
      return GoIn(game, thing);
    }
    const bool isAtTheEnd = page > 1 && tiles == before;
    if (!shelf || isAtTheEnd) return;
    before = tiles;
    // Back to its beginning, then on and on.
    const bool isStanding = IsNamed(shelf->path, {"Portrait"});
    const int64_t way = page == 0 ? 20'000 : -500;
    const Json to = Json::Array(
        {Middle(shelf->rect, 0) + (isStanding ? 0 : way), Middle(shelf->rect, 1) + (isStanding ? way : 0)});
    Command(game,
            Json::Object(
                {{"do", "drag"}, {"on", Json::Object({{"path", shelf->path}})}, {"to", to}, {"hold", 0.3}}));
    Wait(game, 0.5);
  }
}

void Roamer::GoHome(app::Game& game) {
  _last.clear();
  for (int second = 0; second < longestWayHome; ++second) {
    Screen screen = Look(game);
    // A drawer that is shut may lie over it.
    const bool isInLobby = !screen.things.empty() && screen.things.back().path.starts_with("Lobby/");
    std::ranges::shuffle(screen.things, _random);
    std::vector<Thing> waysOut;
    std::ranges::copy_if(screen.things, std::back_inserter(waysOut),
                         [](auto& thing) { return LeadsOut(thing.path); });
    // A pick or a choice may have to be made first; but he begins no new bet, and collects nothing in the
    // lobby.
    std::erase_if(screen.things, [](const Thing& thing) {
      return thing.path.find("Bars/") != thing.path.npos || thing.path.starts_with("Lobby/");
    });
    const bool goesOut = UseOneOf(game, waysOut);
    if (isInLobby && !goesOut) return;
    if (!goesOut || second % 4 == 3) UseOneOf(game, screen.things);
    Wait(game, 1);
  }
  throw std::runtime_error("he finds no way to the lobby from" + Look(game).roots + Trail());
}

}  // namespace tidewheel::play
