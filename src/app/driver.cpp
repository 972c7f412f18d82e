#include "app/driver.h"

#include <cmath>
#include <fstream>
#include <stdexcept>

#include "app/command_lines.h"
#include "app/selector.h"
#include "engine/base/log.h"
#include "engine/controls/control.h"
#include "engine/draw/pictures.h"
#include "engine/stream/subscription.h"
#include "engine/task/waits.h"

namespace tidewheel::app {
namespace {

constexpr double defaultWait = 30;  // seconds
constexpr double dragSeconds = 0.25;

double NumberIn(const Json& command, std::string_view name, double otherwise) {
  return command[name].IsNone() ? otherwise : command[name].Real();
}

double MemoryInMegabytes() {
  // The second number is what is in memory, in pages.
  std::ifstream file("/proc/self/statm");
  double whole = 0, resident = 0;
  file >> whole >> resident;
  return resident * 4096 / 1e6;
}

Json Failure(std::string_view error) { return Json::Object({{"ok", false}, {"error", error}}); }

}  // namespace

Driver::Driver(App& app) : _app(app) {
  auto add = [this](const char* name, Task<Json> (Driver::*command)(Json)) {
    Add(name, [this, command](const Json& json) { return (this->*command)(json); });
  };
  add("wait", &Driver::WaitAsync);
  add("tap", &Driver::TapAsync);
  add("drag", &Driver::DragAsync);
  add("type", &Driver::TypeAsync);
  add("advance", &Driver::AdvanceAsync);
  add("tree", &Driver::TreeAsync);
  add("shot", &Driver::ShotAsync);
  add("stats", &Driver::StatsAsync);
  add("quit", &Driver::QuitAsync);
}

void Driver::Run() {
  CommandLines lines;
  while (!_app.Quits()) {
    // On the real clock the game goes on between the commands.
    std::optional<std::string> line = lines.Next(_app.GetOptions().fast);
    if (!line && lines.HasEnded()) return;
    if (!line) {
      _app.PacedFrame();
      continue;
    }
    if (line->find_first_not_of(" \t\r") == line->npos) continue;
    Json answer;
    try {
      answer = Do(Json::Parse(*line));
    } catch (const std::exception& e) {
      answer = Failure(e.what());
    }
    lines.Answer(answer.Write());
  }
}

Json Driver::Do(const Json& command) {
  std::string name = command["do"].Text();
  auto found = _commands.find(name);
  if (found == _commands.end()) {
    std::string known;
    for (auto& [each, run] : _commands) known += (known.empty() ? "" : ", ") + each;
    return Failure("there is no command \"" + name + "\", but " + known);
  }
  Task<Json> task = found->second(command);
  if (_app.GetOptions().fast) _app.RunUntil([&] { return !task.IsRunning(); });
  while (task.IsRunning()) _app.PacedFrame();
  if (task.Status() == TaskStatus::Cancelled) return Failure("cancelled");
  if (task.Status() == TaskStatus::Failed) return Failure(Describe(task.Failure()));
  Json answer = Json::Object({{"ok", true}});
  for (auto [member, value] : task.Value().Members()) answer.Set(member, value);
  return answer;
}

Task<Json> Driver::WaitAsync(Json command) {
  Selector selector(command["for"]);
  bool gone = command["gone"].Kind() == JsonKind::Boolean && command["gone"].Boolean();
  double limit = Time::Real() + NumberIn(command, "seconds", defaultWait);
  while ((selector.Find() != nullptr) == gone) {
    if (Time::Real() >= limit) {
      throw std::runtime_error(gone ? "it is still there: " + selector.Find()->Path() : selector.Miss());
    }
    co_await NextFrame();
  }
  co_return Json();
}

Rect Driver::ShownRect(const Object& object) { return _app.GetStage().ViewOf(object).ToScreen(object); }

Vector2 Driver::PlaceOf(const Json& json) {
  Selector selector(json);
  Object* object = selector.Find();
  if (!object) throw std::runtime_error(selector.Miss());
  Vector2 place = ShownRect(*object).Center();
  Display& display = _app.GetDisplay();
  if (!Rect{0, 0, float(display.Width()), float(display.Height())}.Contains(place)) {
    throw std::runtime_error(object->Path() + " lies outside of the screen");
  }
  // A finger that is meant for a label may land on the button around it, or the other way round.
  auto isWithin = [](const Object* inner, const Object* outer) {
    while (inner && inner != outer) inner = inner->Parent();
    return inner != nullptr;
  };
  std::vector<Object*> there = _app.GetStage().ObjectsAt(place);
  if (!there.empty() && !isWithin(there.front(), object) && !isWithin(object, there.front())) {
    throw std::runtime_error(there.front()->Path() + " lies over " + object->Path());
  }
  return place;
}

void Driver::Pointer(InputEvent::Type type, Vector2 place) {
  InputEvent event;
  event.type = type;
  event.position = place;
  _app.GetInput().Handle(event);
}

Task<> Driver::PressAsync(Vector2 place, double seconds) {
  Pointer(InputEvent::Type::PointerDown, place);
  co_await Seconds(seconds, true);
  Pointer(InputEvent::Type::PointerUp, place);
  co_await NextFrame();
}

Task<Json> Driver::TapAsync(Json command) {
  co_await PressAsync(PlaceOf(command["on"]), NumberIn(command, "hold", 0));
  co_return Json();
}

Task<Json> Driver::DragAsync(Json command) {
  Vector2 from = PlaceOf(command["on"]);
  Json to = command["to"];
  if (to.Size() != 2) throw std::invalid_argument("\"to\" needs a place on the screen: [x, y]");
  Vector2 end{static_cast<float>(to[0].Real()),
              _app.GetDisplay().Height() - static_cast<float>(to[1].Real())};
  double seconds = NumberIn(command, "seconds", dragSeconds);
  Pointer(InputEvent::Type::PointerDown, from);
  for (double begun = Time::Real(), part = 0; part < 1;) {
    co_await NextFrame();
    part = seconds > 0 ? std::min(1.0, (Time::Real() - begun) / seconds) : 1;
    Pointer(InputEvent::Type::PointerMove, from + (end - from) * static_cast<float>(part));
  }
  co_await NextFrame();
  Pointer(InputEvent::Type::PointerUp, end);
  co_await NextFrame();
  co_return Json();
}

Task<Json> Driver::TypeAsync(Json command) {
  co_await PressAsync(PlaceOf(command["on"]), 0);
  // A line end is the key that sends.
  std::string text = command["text"].Text();
  for (size_t begin = 0; begin <= text.size();) {
    size_t end = std::min(text.find('\n', begin), text.size());
    InputEvent event;
    if (end > begin) {
      event.type = InputEvent::Type::TextTyped;
      event.text = text.substr(begin, end - begin);
      _app.GetInput().Handle(event);
    }
    if (end < text.size()) {
      event.key = KeyCode::Enter;
      for (auto type : {InputEvent::Type::KeyDown, InputEvent::Type::KeyUp}) {
        event.type = type;
        _app.GetInput().Handle(event);
      }
    }
    begin = end + 1;
  }
  co_await NextFrame();
  co_return Json();
}

Task<Json> Driver::AdvanceAsync(Json command) {
  co_await Seconds(NumberIn(command, "seconds", 0), true);
  co_return Json();
}

Task<Json> Driver::TreeAsync(Json command) {
  Object* under = nullptr;
  if (!command["under"].IsNone()) {
    Selector selector(command["under"]);
    under = selector.Find();
    if (!under) throw std::runtime_error(selector.Miss());
  }
  Json objects = Json::Array();
  for (Object* object : ShownObjects(under)) {
    Json components = Json::Array();
    for (Component* component : object->Components()) components.Append(component->Type().name);
    Rect rect = ShownRect(*object);
    float top = _app.GetDisplay().Height() - rect.y - rect.height;
    Json place = Json::Array();
    for (float each : {rect.x, top, rect.width, rect.height}) place.Append(std::lround(each));
    auto* control = object->Get<Control>();
    objects.Append(Json::Object({{"path", object->Path()},
                                 {"components", components},
                                 {"text", ShownText(*object)},
                                 {"rect", place},
                                 {"enabled", !control || control->IsInteractable()}}));
  }
  co_return Json::Object({{"objects", objects}});
}

Task<Json> Driver::ShotAsync(Json command) {
  std::string file = command["file"].Text();
  if (file.empty()) throw std::invalid_argument("\"file\" is missing");
  co_await EndOfFrame();  // all of it is laid out
  _app.GetStage().Draw();
  SavePicture(file, _app.GetDisplay().Read());
  co_return Json();
}

Task<Json> Driver::StatsAsync(Json command) {
  App::Meter meter = _app.TakeMeter();
  auto each = [&](double seconds) {
    return meter.frames ? std::round(seconds * 1e6 / static_cast<double>(meter.frames)) / 1000 : 0;
  };
  co_return Json::Object({{"frames", Time::Frame()},
                          {"update_ms", each(meter.update)},
                          {"draw_ms", each(meter.draw)},
                          {"memory_mb", std::round(MemoryInMegabytes() * 10) / 10},
                          {"objects", World::Get().ObjectCount()},
                          {"tasks", RunningTask::WaitingCount()},
                          {"subscriptions", Subscription::Count()},
                          {"tweens", Tweens::Get().Count()}});
}

Task<Json> Driver::QuitAsync(Json command) {
  _app.Quit();
  co_return Json();
}

}  // namespace tidewheel::app
