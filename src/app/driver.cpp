/*
 * Runs JSON commands from standard input against the game and writes their answers. Run reads the
 * lines, Do finds the coroutine for a command and plays frames until it ends, and the methods
 * named after commands do the work through the hand, the app or the server. What they throw ends
 * up as an answer with an error, so one bad command doesn't end the session. Places are turned
 * over on the way in and out, because the stage counts y from below.
 */
#include "app/driver.h"

#include <malloc.h>

#include <cmath>
#include <fstream>
#include <stdexcept>

#include "account/money/current_user_balance.h"
#include "app/command_lines.h"
#include "app/proofreader.h"
#include "app/selector.h"
#include "cabinet/cabinet_types.h"
#include "engine/base/log.h"
#include "engine/controls/control.h"
#include "engine/draw/pictures.h"
#include "engine/draw/texture_count.h"
#include "engine/stream/subscription.h"
#include "engine/task/waits.h"
#include "engine/task/worker.h"
#include "net/events/event_handler_count.h"
#include "shell/bridges/simulated/simulated_phone.h"

namespace tidewheel::app {
namespace {

constexpr double defaultWait = 30;  // seconds

// A member that isn't there reads as none, and is told apart from a wrong value by its own
// message.
Json Needed(const Json& command, std::string_view name) {
  Json value = command[name];
  if (value.IsNone()) throw std::invalid_argument("\"" + std::string(name) + "\" is missing");
  return value;
}

// Takes JSON numbers only: 5 and 5.0 pass, while "5" in quotes is refused and shown in the error
// as it was written.
double Number(const Json& value, std::string_view name) {
  if (value.Kind() == JsonKind::Integer || value.Kind() == JsonKind::Real) return value.Real();
  throw std::invalid_argument("\"" + std::string(name) + "\" needs numbers, not " + value.Write());
}
double NumberIn(const Json& command, std::string_view name, double otherwise) {
  return command[name].IsNone() ? otherwise : Number(command[name], name);
}

// The result refers into the map, so it is good only as long as the entry is. An unknown name is
// answered with the known ones, in the alphabetical order of the map.
template <class T>
const T& Find(const std::map<std::string, T>& known, const std::string& name) {
  auto found = known.find(name);
  if (found != known.end()) return found->second;
  std::string names;
  for (auto& [each, value] : known) names += (names.empty() ? "" : ", ") + each;
  throw std::invalid_argument("there is no \"" + name + "\", but " + names);
}

double MemoryInMegabytes() {
  // The second number is what is in memory, in pages.
  std::ifstream file("/proc/self/statm");
  double whole = 0, resident = 0;
  // If the file can't be read, both numbers stay 0, and so does the result. A page counts as 4096
  // bytes: 50000 pages give 204.8.
  file >> whole >> resident;
  return resident * 4096 / 1e6;
}

// What is in use of that: the rest is code, or has been freed and waits to be used again.
double HeapInMegabytes() {
  const struct mallinfo2 heap = mallinfo2();
  // Large blocks, which malloc maps one by one, are not in uordblks, so hblkhd is added.
  return static_cast<double>(heap.uordblks + heap.hblkhd) / 1e6;
}

// The second number is how many steps a unit has: with 10, 12.34 becomes 12.3.
double Rounded(double value, int parts) { return std::round(value * parts) / parts; }

// None where the game has no player.
Json Balance() {
  const auto* has = World::Get().ActiveScene().GetContainer().Find<account::CurrentUserBalance>();
  if (!has) return {};
  return ToJson(net::BalanceData{has->Coin().Current(), has->Gem().Current(), has->Box().Current(),
                                 has->Chip().Current()});
}

Json Failure(std::string_view error) { return Json::Object({{"ok", false}, {"error", error}}); }

}  // namespace

Driver::Driver(App& app)
    : _app(app),
      _hand(MakeOwned<Hand>(app.GetStage(), app.GetInput())),
      _commands{{"wait", &Driver::WaitAsync},           {"tap", &Driver::TapAsync},
                {"drag", &Driver::DragAsync},           {"type", &Driver::TypeAsync},
                {"advance", &Driver::AdvanceAsync},     {"tree", &Driver::TreeAsync},
                {"shot", &Driver::ShotAsync},           {"stats", &Driver::StatsAsync},
                {"phone", &Driver::PhoneAsync},         {"server", &Driver::ServerAsync},
                {"proofread", &Driver::ProofreadAsync}, {"quit", &Driver::QuitAsync}},
      _phone(shell::PhoneSettings(app.GetPlatform())) {
  // merge leaves out names that are there already, so a phone setting wins over a board setting of
  // the same name. The two assignments after it replace whatever came under their names.
  _phone.merge(cabinet::BoardSettings());
  _phone["app"] = [this](const Json& to) {
    if (to != Json("paused") && to != Json("resumed"))
      throw std::invalid_argument("the app is \"paused\" or \"resumed\"");
    _app.SetPaused(to == Json("paused"));
  };
  _phone["screen"] = [this](const Json& to) {
    if (to != Json("lying") && to != Json("standing"))
      throw std::invalid_argument("the screen is \"lying\" or \"standing\"");
    Display& display = _app.GetDisplay();
    // Turns the display by swapping its sides, and only when it isn't the way it is asked to be. A
    // square one counts as lying.
    if ((display.Height() > display.Width()) != (to == Json("standing")))
      display.Resize(display.Height(), display.Width());
  };
}

void Driver::Run() {
  CommandLines lines;
  bool isFast = _app.GetOptions().fast;
  _app.Frame();  // the first scene takes its place on the screen
  while (!_app.Quits()) {
    Json answer;
    try {
      // On the fast clock no frames run between commands, so waiting up to a second for a line
      // holds nothing up. On the real clock it must not wait, or the frames would stop. A line
      // that is too long throws here, and is answered like any other failure.
      std::optional<std::string> line = lines.Next(isFast ? 1 : 0);
      if (!line) {
        if (lines.HasEnded()) return;
        // On the real clock, the game goes on between the commands.
        _app.TakeInput();
        if (!isFast) _app.Frame();
        continue;
      }
      // An empty line gets no answer, so whoever counts answers must not count it.
      if (line->find_first_not_of(" \t\r") == line->npos) continue;
      answer = Do(Json::Parse(*line));
    } catch (const std::exception& failure) {
      answer = Failure(failure.what());
    }
    if (!lines.Answer(answer.Write())) return;
  }
}

Json Driver::Do(const Json& command) {
  // An unknown command throws before anything has run, and Run makes the answer.
  auto run = Find(_commands, Needed(command, "do").Text());
  Task<Json> task = (this->*run)(command);
  auto hasEnded = [&] { return !task.IsRunning(); };
  _app.RunUntil(hasEnded);
  if (!hasEnded()) _app.Frame();  // it may have ended the game itself
  if (!hasEnded()) return Failure("the game has ended meanwhile");
  // How the task ended is looked at before its value, which only a task that succeeded has.
  if (task.Status() == TaskStatus::Cancelled) return Failure("cancelled");
  if (task.Status() == TaskStatus::Failed) return Failure(tidewheel::Describe(task.Failure()));
  Json answer = Json::Object({{"ok", true}});
  // The results stand beside "ok" in the same object: a shot has none and gives {"ok":true}, a
  // proofreading adds "faults".
  for (auto [member, value] : task.Value().Members()) answer.Set(member, value);
  return answer;
}

Task<Json> Driver::WaitAsync(Json command) {
  Selector selector(command["for"]);
  bool gone = !command["gone"].IsNone() && command["gone"].Boolean();
  double limit = Time::Real() + NumberIn(command, "seconds", defaultWait);
  // Both sides are true or false: without "gone" it goes on while nothing is found, with it while
  // something is. The look comes before the limit, so "seconds": 0 tests once and doesn't wait for
  // a frame.
  while ((selector.Find() != nullptr) == gone) {
    if (Time::Real() >= limit) throw std::runtime_error(selector.Get().Path() + " is still there");
    co_await NextFrame();
  }
  co_return Json();
}

Task<Json> Driver::TapAsync(Json command) {
  co_await _hand->TapAsync(Selector(command["on"]).Get(), NumberIn(command, "hold", 0));
  co_return Json();
}

Task<Json> Driver::DragAsync(Json command) {
  auto place = [&](const char* name) {
    Json given = command[name];
    if (!given.IsArray() || given.Size() != 2)
      throw std::invalid_argument("\"" + std::string(name) + "\" needs a place on the screen: [x, y]");
    auto x = static_cast<float>(Number(given[0], name)), y = static_cast<float>(Number(given[1], name));
    // Commands count y from the top, the hand from the bottom: on a display 720 high, 100 becomes
    // 620.
    return Vector2{x, static_cast<float>(_app.GetDisplay().Height()) - y};
  };
  // Both places are read before the hand does anything, so a wrong one fails without a touch.
  // Without "from", the hand begins at the object.
  const Vector2 to = place("to");
  std::optional<Vector2> from;
  if (!command["from"].IsNone()) from = place("from");
  co_await _hand->DragAsync(Selector(command["on"]).Get(), to, from, NumberIn(command, "hold", 0));
  co_return Json();
}

Task<Json> Driver::TypeAsync(Json command) {
  co_await _hand->TypeAsync(Selector(command["on"]).Get(), Needed(command, "text").Text());
  co_return Json();
}

Task<Json> Driver::AdvanceAsync(Json command) {
  co_await RealSeconds(NumberIn(command, "seconds", 0));
  co_return Json();
}

Json Driver::Describe(const Object& object) {
  Json components = Json::Array();
  for (Component* component : object.Components()) components.Append(component->Type().name);
  Rect shown = _hand->Shown(object);
  // The upper edge, counted from the top: a box at y 100 and 50 high, on a display of 720, has its
  // top at 570.
  float top = static_cast<float>(_app.GetDisplay().Height()) - shown.y - shown.height;
  Json rect = Json::Array();
  for (float each : {shown.x, top, shown.width, shown.height}) rect.Append(std::lround(each));
  // An object without a control counts as enabled; only a control can say no.
  auto* control = object.Get<Control>();
  return Json::Object({{"path", object.Path()},
                       {"components", components},
                       {"text", ShownText(object)},
                       {"rect", rect},
                       {"enabled", !control || control->IsInteractable()}});
}

Task<Json> Driver::TreeAsync(Json command) {
  Object* under = command["under"].IsNone() ? nullptr : &Selector(command["under"]).Get();
  Json objects = Json::Array();
  for (Object* object : ShownObjects(under)) objects.Append(Describe(*object));
  co_return Json::Object({{"scene", World::Get().ActiveScene().Name()}, {"objects", objects}});
}

Task<Json> Driver::ProofreadAsync(Json command) {
  co_await EndOfFrame();  // all of it is laid out
  Object* under = command["under"].IsNone() ? nullptr : &Selector(command["under"]).Get();
  Json faults = Json::Array();
  for (const std::string& fault : Proofread(under)) faults.Append(fault);
  co_return Json::Object({{"faults", faults}});
}

Task<Json> Driver::ShotAsync(Json command) {
  // Read first, so that a command without a file fails before it waits or draws.
  std::string file = Needed(command, "file").Text();
  co_await EndOfFrame();  // all of it is laid out
  _app.GetStage().Draw();
  // The picture is read here, while the lambda is made; the worker has its own copy and only saves
  // it. The answer waits for the worker, so the file is written by the time it goes out.
  co_await OnWorker([file, picture = _app.GetDisplay().Read()] { SavePicture(file, picture); });
  co_return Json();
}

Task<Json> Driver::StatsAsync(Json command) {
  // The costs are in seconds and go out in milliseconds with three decimals: 0.0123456 becomes
  // 12.346.
  App::Cost cost = _app.TakeCost();
  co_return Json::Object({{"frames", Time::Frame()},
                          {"update_ms", Rounded(cost.update * 1000, 1000)},
                          {"draw_ms", Rounded(cost.draw * 1000, 1000)},
                          {"memory_mb", Rounded(MemoryInMegabytes(), 10)},
                          {"heap_mb", Rounded(HeapInMegabytes(), 10)},
                          {"objects", World::Get().ObjectCount()},
                          {"tasks", RunningTask::WaitingCount()},
                          {"subscriptions", Subscription::Count()},
                          {"event_handlers", net::CountEventHandlers()},
                          {"tweens", Tweens::Get().Count()},
                          {"textures", CountTextures()},
                          {"balance", Balance()}});
}

Task<Json> Driver::PhoneAsync(Json command) {
  // The setting is looked up before "to" is read, so an unknown name is reported first, even when
  // both are wrong.
  Find(_phone, Needed(command, "set").Text())(Needed(command, "to"));
  co_return Json();
}

// The server gets the whole command, with its "do" as well.
Task<Json> Driver::ServerAsync(Json command) { co_return _app.GetServer().Script(command); }

Task<Json> Driver::QuitAsync(Json command) {
  // This command still gets its answer: Run looks at Quits only after it has written it.
  _app.Quit();
  co_return Json();
}

}  // namespace tidewheel::app
