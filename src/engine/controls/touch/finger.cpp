#include "engine/controls/touch/finger.h"

#include "engine/controls/touch/reactions.h"
#include "engine/ui/stage.h"

namespace tidewheel {
namespace {

// Presses of the same object within this many seconds count on.
constexpr double quickly = 0.35;

// A thumb always moves a little. In pixels: a part of the screen's shorter side.
float DragStart() {
  Vector2 size = Stage::Get().GetScreen().Size().Current();
  return std::min(size.x, size.y) / 50;
}

// A thumb that taps again comes down some millimetres beside.
bool IsSamePlace(Vector2 one, Vector2 other) { return (one - other).Length() < 5 * DragStart(); }

Object& WindowOf(Object& object) {
  Object* window = &object;
  while (window->Parent()) window = window->Parent();
  return *window;
}

bool IsShown(const Ref<Object>& object) { return object && object->IsActiveInTree(); }

}  // namespace

void Finger::GoTo(Vector2 at) {
  _event.moved = at - _event.screen;
  _event.screen = at;
  _event.pressedFor = _isDown ? Time::Real() - _pressedAt : 0;
  _hasMoved = true;
}

// Where it is, or would be if what it holds hadn't moved: what slides or shrinks away under a finger that
// rests on it is still clicked.
Vector2 Finger::Point() const {
  if (!IsShown(_held) || !_grip || _dragged) return _event.screen;
  Vector3 now = Stage::Get().ViewOf(*_held).ToScreen(_held->PointToWorld(*_grip));
  return _event.screen + now.XY() - _event.pressed;
}

Finger::Met Finger::WhatIs(Object* target) {
  if (!target) return {};
  auto* list = target->GetInParents<IPointerRecords>();
  if (!list) return {WindowOf(*target).Id()};
  return {dynamic_cast<Component&>(*list).GetObject().Id(), list->RecordAt(*target)};
}

bool Finger::Reaches(Vector2 at, Object* target) const {
  const bool isSecond = Time::Real() - _metAt < secondTap && IsSamePlace(at, _event.pressed);
  return !isSecond || WhatIs(target) == _met || WhatIs(ObjectAt(_event.pressed)) == _met;
}

void Finger::Press(Vector2 at, Object* target) {
  Cancel();
  bool isKept = !Reaches(at, target);
  if (!isKept) {
    _met = WhatIs(target);
    _metAt = Time::Real();
  }
  bool isQuick =
      _event.target == target && Time::Real() - _pressedAt < quickly && IsSamePlace(at, _event.pressed);
  _event.clicks = isQuick ? _event.clicks + 1 : 1;
  _event.target = target;
  _event.pressed = at;
  _pressedAt = Time::Real();
  _isMouse = _isMouse && at == _event.screen;
  _isDown = true;
  GoTo(at);
  Hover(target);

  _under.clear();
  for (Object* each = target; each; each = each->Parent()) _under.emplace_back(each);
  Ref<Object> taker = FindReacting<IPointerPress, IPointerClick>(target);
  for (const Ref<Object>& each : std::vector(_under)) {
    if (!each) continue;
    Tell(Reacting<IPointerDrag>(*each), [&](IPointerDrag& drag) { isKept |= drag.Touched(_event); });
  }
  if (isKept || !taker) return;
  _held = taker;
  _grip = PointOn(*taker, at);
  _pressed = Reacting<IPointerPress>(*taker);
  Tell(_pressed, [&](IPointerPress& press) { press.PointerPressed(_event); });
}

void Finger::Move(Vector2 at) {
  if (!_isDown) _isMouse = true;
  GoTo(at);
  if (!_isDown) return;
  if (!_dragged && (at - _event.pressed).Length() > DragStart()) BeginDrag();
  if (_dragged) Tell(_dragging, [&](IPointerDrag& drag) { drag.Dragged(_event); });
}

void Finger::BeginDrag() {
  for (const Ref<Object>& each : std::vector(_under)) {
    if (!IsShown(each)) continue;
    std::vector<Ref<IPointerDrag>> wanting;
    Tell(Reacting<IPointerDrag>(*each), [&](IPointerDrag& drag) {
      if (drag.WantsDrag(_event)) wanting.push_back(drag);
    });
    if (wanting.empty()) continue;
    if (_held != each) LetGo();
    _under.clear();
    _dragged = each;
    _dragging = std::move(wanting);
    _metAt = -secondTap;  // he sees what he moves: his next tap is no second one
    return Tell(_dragging, [&](IPointerDrag& drag) { drag.DragBegun(_event); });
  }
}

void Finger::Release(Vector2 at) {
  if (!_isDown) return;
  if (at != _event.screen) Move(at);
  _event.pressedFor = Time::Real() - _pressedAt;
  if (_dragged) {
    LetGo();
    Drop();
    EndDrag();
  } else {
    Click();
  }
  _isDown = false;
  if (!_isMouse) Hover(nullptr);
}

void Finger::Click() {
  bool isOn = _held && FindReacting<IPointerPress, IPointerClick>(ObjectAt(Point())) == _held.Get();
  // A list may show another record there now.
  if (_event.target && WhatIs(_event.target.Get()) != _met) isOn = false;
  Ref<Object> clicked = isOn ? _held : nullptr;
  LetGo();
  if (!clicked || _yieldsIn == Time::Frame()) return;
  _metAt = Time::Real();
  Tell(Reacting<IPointerClick>(*clicked), [&](IPointerClick& click) { click.PointerClicked(_event); });
}

void Finger::Drop() {
  Object* under = _dragged ? ObjectAt(_event.screen, _dragged.Get()) : nullptr;
  Object* taker = FindReacting<IPointerDrop>(under);
  if (!taker) return;
  Tell(Reacting<IPointerDrop>(*taker), [&](IPointerDrop& drop) {
    if (_dragged) drop.Dropped(_event, *_dragged);
  });
}

void Finger::LetGo() {
  _held = nullptr;
  Tell(std::exchange(_pressed, {}), [&](IPointerPress& press) { press.PointerReleased(_event); });
}

void Finger::EndDrag() {
  _dragged = nullptr;
  Tell(std::exchange(_dragging, {}), [&](IPointerDrag& drag) { drag.DragEnded(_event); });
}

void Finger::Cancel() {
  _isDown = false;
  _under.clear();
  LetGo();
  EndDrag();
  if (!_isMouse) Hover(nullptr);
}

void Finger::YieldTo(const Finger& other) {
  if (_held && other._held && &WindowOf(*_held) == &WindowOf(*other._held)) _yieldsIn = Time::Frame();
}

void Finger::Follow() {
  if (!IsShown(_held)) LetGo();
  if (!IsShown(_dragged)) EndDrag();
  uint32_t version = World::Get().TreeVersion();
  if (!_hasMoved && version == _treeVersion) return;
  _hasMoved = false;
  _treeVersion = version;
  if (_isDown || _isMouse) Hover(ObjectAt(Point()));
}

void Finger::Hover(Object* target) {
  std::vector<Ref<Object>> now;
  for (Object* each = target; each; each = each->Parent()) {
    if (!Reacting<IPointerHover>(*each).empty()) now.emplace_back(each);
  }
  std::vector<Ref<Object>> before = std::exchange(_hovered, now);
  PointerEvent event = _event;
  event.target = target;
  for (const Ref<Object>& each : before) {
    if (!each || std::ranges::find(now, each) != now.end()) continue;
    Tell(Reacting<IPointerHover>(*each), [&](IPointerHover& hover) { hover.PointerLeft(event); });
  }
  for (const Ref<Object>& each : now) {
    if (!each || std::ranges::find(before, each) != before.end()) continue;
    Tell(Reacting<IPointerHover>(*each), [&](IPointerHover& hover) { hover.PointerEntered(event); });
  }
}

}  // namespace tidewheel
