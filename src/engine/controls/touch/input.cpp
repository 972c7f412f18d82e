/*
 * Takes in what the player does through Handle and sends it on: pointer events to a Finger by
 * number, the wheel to the object under the pointer, keys and text to the focused receiver. What
 * went down or up is collected in flags that the loop clears at the end of the frame, so whatever
 * is handled between frames can be asked for during the next one.
 */
#include "engine/controls/touch/input.h"

#include "engine/controls/touch/reactions.h"
#include "engine/ui/stage.h"

namespace tidewheel {
namespace {

Input* running = nullptr;

}  // namespace

Input::Input(Loop& loop, Stage& stage, Display& display) : _stage(stage), _display(display) {
  running = this;
  // Finger 0 has to exist before any event, as Position and IsDown read it with at(), which throws
  // when it is missing.
  _fingers.try_emplace(0, 0);
  _steps.push_back(loop.Add(Phase::LateUpdate, [this] {
    for (auto& [number, finger] : _fingers) finger.Follow();
  }));
  _steps.push_back(loop.Add(Phase::EndOfFrame, [this] {
    _wentDown = _wentUp = false;
    _keysWentDown.reset();
    _keysWentUp.reset();
  }));
}

Input::~Input() {
  // Comes while Get still works, for the receiver's FocusLost may call it.
  SetFocus(nullptr);
  running = nullptr;
}

Input& Input::Get() {
  if (!running) throw std::logic_error("no input is there");
  return *running;
}

void Input::Handle(const InputEvent& event) {
  using Type = InputEvent::Type;
  switch (event.type) {
    case Type::PointerDown:
      return Press(event);
    case Type::PointerMove:
      return FingerOf(event).Move(event.position);
    case Type::PointerUp:
      return Lift(event);
    case Type::Wheel:
      return TurnWheel(event);
    case Type::KeyDown:
    case Type::KeyUp:
      return HandleKey(event);
    case Type::TextTyped:
      return Tell(std::vector{_focus}, [&](ITextReceiver& field) { field.TextTyped(event.text); });
    case Type::TextEdited:
      return Tell(std::vector{_focus}, [&](ITextReceiver& field) { field.TextEdited(event.text); });
    case Type::FocusLost:
      return LoseAll();
    case Type::FocusGained:
    case Type::Paused:
    case Type::Resumed:
    case Type::Resized:
    case Type::CloseAsked:
      return;
  }
}

void Input::Press(const InputEvent& event) {
  if (event.finger == 0) _wentDown = true;
  Ref<Object> target = ObjectAt(event.position);
  // A press on empty space has no target and so counts as outside too. The target is kept in a Ref
  // because FocusLost runs foreign code before it is used again.
  if (_focus && !IsWithin(target.Get(), dynamic_cast<Component&>(*_focus).GetObject())) SetFocus(nullptr);
  FingerOf(event).Press(event.position, target.Get());
}

bool Input::Reaches(Vector2 place, int finger) const {
  auto found = _fingers.find(finger);
  return found == _fingers.end() || found->second.Reaches(place, ObjectAt(place));
}

void Input::Lift(const InputEvent& event) {
  if (event.finger == 0) _wentUp = true;
  Finger& lifted = FingerOf(event);
  for (auto& [number, finger] : _fingers) {
    if (&finger != &lifted) finger.YieldTo(lifted);
  }
  lifted.Release(event.position);
}

void Input::TurnWheel(const InputEvent& event) {
  Object* target = ObjectAt(event.position);
  Object* taker = FindReacting<IPointerWheel>(target);
  if (!taker) return;
  PointerEvent at{.screen = event.position, .pressed = event.position, .target = target};
  Tell(Reacting<IPointerWheel>(*taker), [&](IPointerWheel& wheel) { wheel.Wheeled(at, event.wheel); });
}

void Input::HandleKey(const InputEvent& event) {
  size_t key = Index(event.key);
  // Handled whatever has the focus, so that a key held since before a field got it is still let
  // go. A key that went down in a field was never held and its release isn't told.
  if (event.type == InputEvent::Type::KeyUp) {
    if (_held[key]) _keysWentUp.set(key);
    _held.reset(key);
  } else if (_focus) {
    Tell(std::vector{_focus}, [&](ITextReceiver& field) { field.KeyPressed(event); });
  } else {
    // A KeyDown repeated while the key is held doesn't count as going down again.
    if (!_held[key]) _keysWentDown.set(key);
    _held.set(key);
  }
}

// What is let go while the player is elsewhere is never told.
void Input::LoseAll() {
  // Asked before the fingers are cancelled. The text focus stays where it is.
  _wentUp = _wentUp || IsDown();
  for (auto& [number, finger] : _fingers) finger.Cancel();
  _keysWentUp |= _held;
  _held.reset();
}

void Input::SetFocus(ITextReceiver* receiver) {
  if (_focus == receiver) return;
  // The focus is changed before the old receiver hears of it, so one that calls SetFocus(nullptr)
  // in FocusLost, with nothing focused by then, returns at once.
  Ref<ITextReceiver> before = std::exchange(_focus, receiver);
  if (receiver) {
    const Object& field = dynamic_cast<Component&>(*receiver).GetObject();
    _display.StartTextInput(_stage.ViewOf(field).ToScreen(field));
  } else {
    _display.StopTextInput();
  }
  Tell(std::vector{before}, [](ITextReceiver& field) { field.FocusLost(); });
}

}  // namespace tidewheel
