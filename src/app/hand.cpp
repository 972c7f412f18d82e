/*
 * Turns orders such as tap, drag and type into the input events of a finger and a keyboard.
 * PlaceOf finds a point where the finger would really meet the object, ReachAsync waits until the
 * input accepts a touch there, and the rest send events through Input. The operations last several
 * frames, so objects are held by Ref and looked at again after a wait.
 */
#include "app/hand.h"

#include <algorithm>
#include <stdexcept>

#include "engine/controls/typing/input_field.h"
#include "engine/task/waits.h"
#include "engine/ui/graphics/graphic.h"

namespace tidewheel::app {
namespace {

using Type = InputEvent::Type;

constexpr double dragSeconds = 0.25;

bool TakesFingers(const Object& object) {
  auto* graphic = object.Get<Graphic>();
  return graphic && graphic->TakesPointer();
}

// The field that is being written, if it is this object or lies in or around it.
InputField* Written(const Ref<Object>& object, const Input& input) {
  auto* field = dynamic_cast<InputField*>(input.Focus());
  if (!object || !field) return nullptr;
  const Object& at = field->GetObject();
  return IsWithin(&at, *object) || IsWithin(object.Get(), at) ? field : nullptr;
}

}  // namespace

Vector2 Hand::PlaceOf(const Object& object) {
  // The middle of what is on the screen of it.
  Vector2 screen = _stage.GetScreen().Size().Current();
  Rect shown = Shown(object);
  float left = std::max(shown.x, 0.f), right = std::min(shown.x + shown.width, screen.x);
  float bottom = std::max(shown.y, 0.f), top = std::min(shown.y + shown.height, screen.y);
  // A box beyond the edge gives left > right: at x 1300 on a screen 1280 wide, 1300 against 1280.
  // Written as a negation, it also refuses sizes that are not numbers.
  if (!(left <= right && bottom <= top)) {
    throw std::runtime_error(object.Path() + " lies outside of the screen");
  }
  Vector2 place{(left + right) / 2, (bottom + top) / 2};

  // On a panel, a finger may touch what stands there. A label that takes no fingers lets them through to its
  // button.
  std::vector<Object*> there = _stage.ObjectsAt(place);
  const Object* touched = there.empty() ? nullptr : there.front();
  // On a button's label, the button is touched and the label lies within it, which is fine. Under
  // a window that covers both, the window is touched, and the order fails.
  if (IsWithin(touched, object) || (!TakesFingers(object) && (!touched || IsWithin(&object, *touched))))
    return place;
  throw std::runtime_error("a finger on " + object.Path() + " touches " +
                           (touched ? touched->Path() : "nothing") + " there");
}

Task<Vector2> Hand::ReachAsync(Ref<Object> object) {
  Vector2 place = PlaceOf(*object);
  while (!_input.Reaches(place)) {
    co_await NextFrame();
    if (!object) throw std::runtime_error("it went before it could be touched");
    // It may have moved or been covered during the frame, so the place is worked out anew.
    place = PlaceOf(*object);
  }
  co_return place;
}

Task<> Hand::PressAsync(Vector2 place, double seconds) {
  Touch(Type::PointerDown, place);
  co_await RealSeconds(seconds);
  Touch(Type::PointerUp, place);
  co_await NextFrame();
}

Task<> Hand::TapAsync(Ref<Object> object, double holdSeconds) {
  co_await PressAsync(co_await ReachAsync(object), holdSeconds);
}

Task<> Hand::DragAsync(Ref<Object> object, Vector2 to, std::optional<Vector2> start, double holdSeconds) {
  // With a given start, the object isn't looked at, and nothing checks what lies there.
  Vector2 from = start ? *start : co_await ReachAsync(object);
  Touch(Type::PointerDown, from);
  double begun = Time::Real();
  for (double part = 0; part < 1;) {
    co_await NextFrame();
    // The way follows the clock, not the number of frames: at 0.1 seconds a frame, the parts are
    // 0.4, 0.8 and 1. The limit of 1 makes the last move end at the goal.
    part = std::min(1.0, (Time::Real() - begun) / dragSeconds);
    Touch(Type::PointerMove, from + (to - from) * static_cast<float>(part));
  }
  co_await RealSeconds(holdSeconds);
  Touch(Type::PointerUp, to);
  co_await NextFrame();
}

void Hand::Press(KeyCode key) {
  for (Type type : {Type::KeyDown, Type::KeyUp}) _input.Handle({.type = type, .key = key});
}

Task<> Hand::TypeAsync(Ref<Object> field, std::string text) {
  std::string path = field->Path();
  Vector2 place = co_await ReachAsync(field);
  // A field that is being written already isn't tapped again, so its cursor stays where it is.
  if (!Written(field, _input)) {
    co_await PressAsync(place, 0);
    InputField* begun = Written(field, _input);
    if (!begun) throw std::runtime_error(path + " takes no text");
    if (begun->GetKind() == TextKind::Any || begun->GetKind() == TextKind::Password) Press(KeyCode::End);
  }
  for (size_t begin = 0; begin < text.size();) {
    // Enter or the text itself may end the writing, so this is asked before each piece. The path
    // was taken at the start, since the field may be gone by now.
    if (!Written(field, _input))
      throw std::runtime_error(path + " took only \"" + text.substr(0, begin) + "\"");
    // The text goes in pieces between line ends: "ab\ncd" becomes "ab", Enter, "cd".
    size_t end = std::min(text.find('\n', begin), text.size());
    if (end > begin) {
      _input.Handle({.type = Type::TextTyped, .text = text.substr(begin, end - begin)});
      begin = end;
    } else {
      Press(KeyCode::Enter);
      ++begin;
    }
  }
  co_await NextFrame();
}

}  // namespace tidewheel::app
