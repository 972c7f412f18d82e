#include "engine/lists/scroll_area.h"

#include "engine/object/world.h"
#include "engine/tween/value.h"

namespace tidewheel {
namespace {

constexpr float notch = 100;  // units for a notch of the wheel
constexpr double wheelSeconds = 0.2;
// Units a second. Whoever touches it then wants to stop it; slower, he sees what he taps.
constexpr float catchable = 300;

}  // namespace

void ScrollArea::Disabled() {
  if (_drag) _drag->isHeld = false;
  float rest = _easing.IsActive() ? _to : Position();
  Stop();
  Go(std::clamp(rest, 0.f, Range()));
}

float ScrollArea::Range() const { return std::max(0.f, ContentSize() - ViewSize()); }

float ScrollArea::Fraction() const {
  float range = Range();
  return range > 0 ? Position() / range : 0;
}

void ScrollArea::Go(float position) {
  _glide.position = position;
  if (content) {
    // Whatever size the content takes, its start stays where it is.
    float size = ContentSize(), start = horizontal ? 0 : 1;
    CanvasBox box = content->GetBox();
    Along(box.anchorMin, Direction()) = Along(box.anchorMax, Direction()) = start;
    Along(box.pivot, Direction()) = start;
    Along(box.size, Direction()) = size;
    Along(box.position, Direction()) = horizontal ? -position : position;
    content->SetBox(box);
  }
  Moved();
}

void ScrollArea::Shift(float way) {
  _finger.Shift(way);
  _from += way;
  _to += way;
  Go(Position() + way);
  TakeHold();
}

// A finger that is on it goes on from here.
void ScrollArea::TakeHold() {
  if (!_drag) return;
  _drag->from = _drag->at;
  _drag->position = Unpulled(Position(), Range(), ViewSize());
}

void ScrollArea::SetPosition(float position) {
  Stop();
  Go(position);
  TakeHold();
}

void ScrollArea::SetFraction(float fraction) {
  LayOut();
  SetPosition(fraction * Range());
}

// What has come to the content since the last frame counts.
void ScrollArea::LayOut() {
  uint32_t version = World::Get().TreeVersion();
  if (std::exchange(_treeVersion, version) != version) Arranger::RunIn(GetObject());
}

void ScrollArea::Stop() {
  _easing.Kill();
  _glide.velocity = 0;
}

Tween ScrollArea::ScrollTo(float position, double seconds) {
  Stop();
  LayOut();
  if (_drag) _drag->isHeld = false;
  _isWheeled = false;
  _from = Position();
  _to = std::clamp(position, 0.f, Range());
  if (seconds <= 0) {
    Go(_to);
    return {};
  }
  _easing = TweenValue<float>(
      *this, {}, [this](float part) { Go(Lerp(_from, _to, part)); }, Between(0.f, 1.f), seconds);
  return _easing.SetRealTime();
}

void ScrollArea::LateUpdate() {
  float seconds = static_cast<float>(Time::RealDelta()), range = Range();
  if (!IsDragged() && !_easing.IsActive() && !_glide.IsAtRest(range)) {
    _glide.Advance(seconds, range);
    Go(_glide.position);
  } else {
    Moved();  // its size may be another one
  }
  float way = Position() - std::exchange(_told, Position());
  _speed = _easing.IsActive() && seconds > 0 ? way / seconds : _glide.velocity;
  bool isScrolling = IsScrolling(), hasStopped = std::exchange(_wasScrolling, isScrolling) && !isScrolling;
  if (way != 0 || hasStopped) scrolled.Raise(Position());
}

std::optional<float> ScrollArea::PlaceOf(Vector2 screen) const {
  std::optional<Vector2> at = PointOn(GetObject(), screen);
  if (!at) return std::nullopt;
  return horizontal ? -at->x : at->y;
}

bool ScrollArea::Touched(const PointerEvent&) {
  bool isCaught = std::abs(_speed) > catchable;
  if (!IsDragged()) Stop();
  return isCaught;
}

bool ScrollArea::WantsDrag(const PointerEvent& event) {
  Vector2 way = WayOn(GetObject(), event);
  return (std::abs(way.x) > std::abs(way.y)) == horizontal;
}

void ScrollArea::DragBegun(const PointerEvent& event) {
  // It follows from the last place before the finger had moved far enough, without a jump.
  std::optional<float> from = PlaceOf(event.screen - event.moved);
  if (!from) return;
  Stop();
  // A second finger goes on in place of the first.
  bool isFirst = !_drag;
  _drag = Drag{event.finger, *from};
  TakeHold();
  _finger.Begin(Position(), Time::Real() - Time::RealDelta());
  if (isFirst) dragStarted.Raise();
}

void ScrollArea::Dragged(const PointerEvent& event) {
  std::optional<float> at = PlaceOf(event.screen);
  if (!at || !IsDragged() || _drag->finger != event.finger) return;
  _drag->at = *at;
  Go(Pulled(_drag->position + *at - _drag->from, Range(), ViewSize()));
  _finger.Add(Position(), Time::Real());
}

void ScrollArea::DragEnded(const PointerEvent& event) {
  if (!_drag || _drag->finger != event.finger) return;
  bool wasHeld = IsDragged();
  _drag.reset();
  if (wasHeld) LetGo(_finger.At(Time::Real()));
  float beyondStart = wasHeld ? -Position() : 0, beyondEnd = wasHeld ? Position() - Range() : 0;
  dragFinished.Raise();
  if (beyondStart >= pullLength) pulledBeyond.Raise(ScrollEnd::Start);
  if (beyondEnd >= pullLength) pulledBeyond.Raise(ScrollEnd::End);
}

void ScrollArea::Wheeled(const PointerEvent& event, Vector2 notches) {
  float along = horizontal ? notches.x : -notches.y, across = horizontal ? -notches.y : notches.x;
  if (along == 0) {
    // Somebody around it may go that way.
    Object* parent = GetObject().Parent();
    ScrollArea* outer = parent ? parent->GetInParents<ScrollArea>() : nullptr;
    if (outer && outer->IsRunning()) return outer->Wheeled(event, notches);
    along = across;
  }
  Roll(along);
}

void ScrollArea::Roll(float notches) {
  const bool goesOn = _easing.IsActive();
  const float from = _isWheeled && goesOn ? _to : Position();
  ScrollTo(from + notches * notch, wheelSeconds);
  _isWheeled = true;
  if (goesOn) return;  // one turn of the wheel is one pull
  if (from <= 0 && notches < 0) pulledBeyond.Raise(ScrollEnd::Start);
  if (from >= Range() && notches > 0) pulledBeyond.Raise(ScrollEnd::End);
}

}  // namespace tidewheel
