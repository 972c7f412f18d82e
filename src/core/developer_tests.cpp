/*
 * Draws debug buttons that exist only for as long as some code asks for them in each frame. A
 * caller names a cell and a label, gets back whether it was tapped, and keeps no object of its
 * own; a late step of the loop destroys the buttons that nobody asked for any more. RecordTap
 * feeds the taps that switch on the test menu, and TestAll then draws that menu through the same
 * buttons.
 */
#include "core/developer_tests.h"

#include <fmt/core.h>

#include "core/scene/scene_objects.h"
#include "core/utils.h"
#include "engine/tween/value.h"
#include "engine/ui/graphics/image.h"

namespace tidewheel::core {
namespace {

constexpr int rows = 8, columns = 5;
constexpr int topmost = 30'000;  // in the order of drawing
constexpr double pause = 2;      // seconds that part one group of taps from the next
const std::vector<int> trigger = {6, 6, 6};

}  // namespace

DeveloperTests::DeveloperTests()
    : _step(Loop::Get().Add(Phase::LateUpdate, [this] {
        // Strictly less leaves one frame of slack, so callers that run after this step keep their
        // buttons: one last asked for in frame 10 stays in frame 11 and goes in frame 12.
        std::erase_if(_buttons, [](auto& each) {
          bool isOver = each.second.frame < Time::Frame() - 1;
          if (isOver && each.second.object) each.second.object->Destroy();
          return isOver;
        });
      })) {}

DeveloperTests::~DeveloperTests() = default;

bool DeveloperTests::TestButton(int row, int column, const std::string& label) {
  if (!IsLogInfoOn()) return false;
  ShownButton& button = _buttons[{row, column}];
  if (!button.object || button.label != label) {
    button.label = label;
    Show(row, column, button);
  }
  button.frame = Time::Frame();
  // Reading a tap clears it, so each one is reported once.
  return std::exchange(button.isTapped, false);
}

void DeveloperTests::Show(int row, int column, ShownButton& button) {
  World& world = World::Get();
  if (!_canvas) {
    _canvas = world.Make("DeveloperTests");
    _canvas->SetScene(world.Lasting());
    _canvas->Add<Canvas>().SetOrder(topmost);
  }
  if (button.object) button.object->Destroy();
  Object& object = world.Make(button.label, _canvas.Get());
  button.object = object;
  // Rows count from the top while anchors grow upwards: row 0, column 4 has its corner at (0.8,
  // 0.875). The factor 0.95 below leaves a gap between neighbours.
  Vector2 cell{1.f / columns, 1.f / rows}, corner{column * cell.x, 1 - (row + 1) * cell.y};
  object.SetBox({.anchorMin = corner, .anchorMax = corner + cell * 0.95f});
  object.Add<Image>().SetColor({0.1f, 0.15f, 0.25f, 0.85f});
  // The handler holds a reference into _buttons; std::map keeps its elements in place while others
  // come and go, which a vector wouldn't.
  object.Add<Button>().Clicked().Subscribe([&button] { button.isTapped = true; }).EndWith(*this);

  Object& label = world.Make("Label", &object);
  label.SetBox({.anchorMin = {0, 0}, .anchorMax = {1, 1}});
  Text& text = label.Add<Text>();
  text.SetText(button.label);
  text.alignX = TextAlignX::Center;
  text.alignY = TextAlignY::Middle;
  text.SetTakesPointer(false);
}

void DeveloperTests::TestAll() {
  if (!_isTesting) return;
  int row = 1, column = 0;
  // Goes over a copy, as an action may call AddTest and change the map. Tests fill rows 1 to 7 of
  // a column, then the next; row 0 is left for the closing button.
  for (auto& [name, action] : std::map(_tests)) {
    if (TestButton(row, column, name)) action().Forget();
    if (++row == rows) row = 1, ++column;
  }
  if (TestButton(0, columns - 1, "Close Test")) _isTesting = false;
}

void DeveloperTests::RecordTap(int code) {
  double now = Time::Real();
  // The sequence must match as a whole: 1, 6, 6, 6 in one group doesn't, and a longer wait is
  // needed before the next attempt.
  if (now - std::exchange(_lastTap, now) > pause) _taps.clear();
  _taps.push_back(code);
  if (_taps == trigger) _isTesting = true;
}

void DeveloperTestView::RecordTap(int code) { Utils::DeveloperTests().RecordTap(code); }
void DeveloperTestView::Update() { Utils::DeveloperTests().TestAll(); }

TweenSequence TwDebug(const std::string& message, float seconds) {
  Ref<Text> label = FindText("Debug"), time = FindText("DebugTime");
  // Makes a step that writes when the sequence gets to it, and by then the text may be gone.
  auto write = [](const Ref<Text>& text, std::string value) {
    return [text, value = std::move(value)] {
      if (text) text->SetText(value);
    };
  };
  Tween count = TweenValue<float>(
      time, {}, [time](float value) { time->SetText(fmt::format("{}", value)); }, Between(0.f, seconds),
      seconds);
  return MakeSequence()
      .Append(write(label, message))
      .Append(count.SetEase(Ease::Linear))
      .Append(write(label, ""));
}

}  // namespace tidewheel::core
