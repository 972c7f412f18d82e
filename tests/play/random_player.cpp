#include "tests/play/random_player.h"

#include <stdexcept>

namespace tidewheel::play {
namespace {

constexpr int longestWay = 100, longestBet = 2000;  // seconds

std::runtime_error Stuck(const std::string& where, const std::vector<std::string>& buttons) {
  std::string text = where + "; he sees";
  for (const std::string& each : buttons) text += ' ' + each;
  return std::runtime_error(text);
}

}  // namespace

Json RandomPlayer::Do(const Json& command) {
  if (_commandsLeft > 0) --_commandsLeft;
  if (_commandsLeft == 0 && isMortal) {
    _game.Send(R"({"do":"advance","seconds":10})");
    usleep(static_cast<useconds_t>(_random() % 30'000));
    _game.Signal(SIGKILL);
    throw Killed();
  }
  Json answer = _game.Do(command.Write());
  if (answer.IsNone()) throw std::runtime_error("the game has ended by itself: " + command.Write());
  return answer;
}

void RandomPlayer::Advance(double seconds) { Do(Json::Object({{"do", "advance"}, {"seconds", seconds}})); }

bool RandomPlayer::Tap(const std::string& path, double hold) {
  const Json on = Json::Object({{"path", path}});
  return Do(Json::Object({{"do", "tap"}, {"on", on}, {"hold", hold}}))["ok"] == true;
}

std::string RandomPlayer::Read(const std::string& path) {
  const Json under = Json::Object({{"path", path}});
  return Do(Json::Object({{"do", "tree"}, {"under", under}}))["objects"][0]["text"].Text();
}

int64_t RandomPlayer::ReadNumber(const std::string& path) {
  std::string text = Read(path);
  std::erase(text, ',');
  return std::stoll(text);
}

RandomPlayer::Screen RandomPlayer::Look() {
  Screen screen;
  for (Json object : Do(Json::Object({{"do", "tree"}}))["objects"]) {
    const std::string path = object["path"].Text();
    if (path.starts_with("Transition/")) return {};  // it covers all, until he is there
    for (Json component : object["components"]) {
      if (component == "slots.SpinView") screen.isMachine = true;
      if (component != "Button" || object["enabled"] != true) continue;
      (path.find("/Bars/") == path.npos ? screen.windows : screen.bars).push_back(path);
      if (path.ends_with("SpinControls/Spin")) screen.canSpin = true;
    }
  }
  return screen;
}

void RandomPlayer::Enter() {
  for (int second = 0;; ++second) {
    const Screen screen = Look();
    if (screen.isMachine) return;
    if (second > longestWay) throw Stuck("the player doesn't find the machine", screen.windows);
    for (const char* way : {"ImportantUpdate/Panel/Close", "DialogWindow/Panel/Buttons/Ok",
                            "Levels/Content/LevelButton", "Content/lucky_harbor"}) {
      if (Tap(way)) break;
    }
    Advance(1);
  }
}

void RandomPlayer::TapOneOf(const std::vector<std::string>& buttons) {
  if (!buttons.empty()) Tap(buttons[_random() % buttons.size()]);
}

void RandomPlayer::Play() {
  Screen screen = Look();
  if (!screen.isMachine) {
    Enter();
  } else if (!screen.windows.empty()) {
    TapOneOf(screen.windows);
  } else if (OneIn(100)) {
    Tap("Top/Leave");
  } else if (OneIn(30)) {
    Tap("SpinControls/Spin", 1.2);  // opens the choice of auto spins
  } else {
    std::erase_if(screen.bars, [](const std::string& path) { return path.find("/Top/") != path.npos; });
    TapOneOf(screen.bars);
  }
  Advance(static_cast<double>(_random() % 100) / 50);
}

void RandomPlayer::EndBet() {
  for (int second = 0;; ++second) {
    const Screen screen = Look();
    if (second > longestBet) throw Stuck("the bet doesn't end", screen.windows);
    if (!screen.isMachine) {
      Enter();
    } else if (!screen.windows.empty()) {
      TapOneOf(screen.windows);
    } else if (!Tap("SpinControls/Auto")) {
      if (screen.canSpin) return;
      if (OneIn(2)) Tap("SpinControls/Stop");
    }
    Advance(1);
  }
}

}  // namespace tidewheel::play
