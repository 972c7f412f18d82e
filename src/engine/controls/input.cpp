/*
 * Sends each input event to the finger, key state or focused text receiver that it concerns.
 * Fingers are followed in LateUpdate, and what went down or up is remembered until EndOfFrame
 * clears it. While a receiver has the focus, key presses go to it and don't count as held.
 */
#include "engine/controls/input.h"

#include "engine/controls/reactions.h"
#include "engine/ui/stage.h"

namespace tidewheel {
namespace {

Input* running = nullptr;

}  // namespace

Input::Input(Loop& loop, Stage& stage, Display& display) : _stage(stage), _display(display) {
  running = this;
  // Finger 0 is there from the start, before any event.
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
  // The receiver hears of its loss while Get still works.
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
      if (event.finger == 0) _wentUp = true;
      return FingerOf(event).Release(event.position);
    case Type::Wheel:
      return TurnWheel(event);
    case Type::KeyDown:
    case Type::KeyUp:
      return HandleKey(event);
    case Type::TextTyped:
      if (_focus) React(dynamic_cast<Scoped&>(*_focus), [&] { _focus->TextTyped(event.text); });
      return;
    case Type::TextEdited:
      if (_focus) React(dynamic_cast<Scoped&>(*_focus), [&] { _focus->TextEdited(event.text); });
      return;
    case Type::FocusLost:
      return LoseAll();
    case Type::FocusGained:
    case Type::Resized:
    case Type::CloseAsked:
      return;
  }
}

void Input::Press(const InputEvent& event) {
  if (event.finger == 0) _wentDown = true;
  std::vector<Object*> under = _stage.ObjectsAt(event.position);
  Ref<Object> target = under.empty() ? nullptr : under.front();
  // The focus stays only when the press hits the field or something inside it; a press on empty
  // space ends it, too. This happens before the finger's own press is handled.
  if (_focus) {
    const Object* field = &dynamic_cast<Component&>(*_focus).GetObject();
    const Object* at = target.Get();
    while (at && at != field) at = at->Parent();
    if (!at) SetFocus(nullptr);
  }
  FingerOf(event).Press(event.position, target.Get());
}

void Input::TurnWheel(const InputEvent& event) {
  std::vector<Object*> under = _stage.ObjectsAt(event.position);
  // The wheel goes to what reacts to it, looked for from the topmost object; the event still names
  // that topmost object as its target.
  Object* taker = FindReacting<IPointerWheel>(under.empty() ? nullptr : under.front());
  if (!taker) return;
  PointerEvent at{.screen = event.position, .pressed = event.position, .target = under.front()};
  Tell(Reacting<IPointerWheel>(*taker), [&](IPointerWheel& wheel) { wheel.Wheeled(at, event.wheel); });
}

void Input::HandleKey(const InputEvent& event) {
  size_t key = Index(event.key);
  if (event.type == InputEvent::Type::KeyUp) {
    // A release counts only for a key that was held: one pressed while typing leaves no trace
    // here. Below, a repeated KeyDown of a held key isn't a new press.
    if (_held[key]) _keysWentUp.set(key);
    _held.reset(key);
  } else if (_focus) {
    React(dynamic_cast<Scoped&>(*_focus), [&] { _focus->KeyPressed(event); });
  } else {
    if (!_held[key]) _keysWentDown.set(key);
    _held.set(key);
  }
}

// What is let go while the player is elsewhere is never told.
void Input::LoseAll() {
  // Asked before the fingers are cancelled, while it still tells whether one was down.
  _wentUp = _wentUp || IsDown();
  for (auto& [number, finger] : _fingers) finger.Cancel();
  _keysWentUp |= _held;
  _held.reset();
}

void Input::SetFocus(ITextReceiver* receiver) {
  if (_focus == receiver) return;
  // The new focus is in place before the old receiver is told, so a receiver that asks or sets the
  // focus then works with the current one.
  Ref<ITextReceiver> before = std::exchange(_focus, receiver);
  if (receiver) {
    _display.StartTextInput(_stage.ViewOf(dynamic_cast<Component&>(*receiver).GetObject())
                                .ToScreen(dynamic_cast<Component&>(*receiver).GetObject()));
  } else {
    _display.StopTextInput();
  }
  if (before) React(dynamic_cast<Scoped&>(*before), [&] { before->FocusLost(); });
}

}  // namespace tidewheel
