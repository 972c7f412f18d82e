#include "table/squeeze/squeezable_card.h"

#include <numbers>

#include "engine/stream/timers.h"
#include "engine/task/loop.h"

namespace tidewheel::table {
namespace {

constexpr float peeledEnough = 0.98f;

Vector2 StepTowards(Vector2 from, Vector2 to, float step) {
  return (to - from).Length() <= step ? to : from + Normalized(to - from) * step;
}

}  // namespace

void PassiveSqueezableCard::AddFrames(const Json& data) {
  for (Json frame : data) _frames.push_back(SqueezeFrame::FromFrameData(frame));
}

void PassiveSqueezableCard::Update() {
  if (!_hasArrived || _frames.empty()) return;
  GetPaper().Show(_frames.front());
  _frames.pop_front();
}

void ActiveSqueezableCard::Started() {
  auto send = [this] {
    if (_unsent.Size() == 0) return;
    _channel->Send("squeeze", Json::Object({{"card_index", cardIndex},
                                            {"data", std::exchange(_unsent, Json::Array())}}));
  };
  Every(1).Subscribe(send).EndWith(*this);
}

void ActiveSqueezableCard::Rotate() {
  if (!LiesFlat()) return;
  _turnLeft = 90;
  _state = PaperState::Rotating;
}

void ActiveSqueezableCard::AutoFlip() {
  if (LiesFlat()) Lift(CornerBehind({1, 1}), PaperState::AutoFlipping);
}

void ActiveSqueezableCard::Reset() {
  _now = {};
  _state = PaperState::Normal;
  Record();
}

Vector2 ActiveSqueezableCard::InWorld(const PointerEvent& event) const {
  return GetObject().PointToWorld(PointOn(GetObject(), event.screen).value_or(Vector2())).XY();
}

void ActiveSqueezableCard::PointerPressed(const PointerEvent& event) {
  if (!LiesFlat()) return;
  _isPressed = true;
  _clickedPos = _mousePos = InWorld(event);
  Lift(CornerBehind(GetPaper().Bounds().Center() - _clickedPos), PaperState::Dragging);
}

void ActiveSqueezableCard::Dragged(const PointerEvent& event) {
  _isDragged = true;
  _mousePos = InWorld(event);
}

// The corner from which this way leads over the card.
Vector2 ActiveSqueezableCard::CornerBehind(Vector2 way) const {
  const Rect card = GetPaper().Bounds();
  return {card.x + (way.x > 0 ? 0 : card.width), card.y + (way.y > 0 ? 0 : card.height)};
}

void ActiveSqueezableCard::Lift(Vector2 corner, PaperState state) {
  _now.MouseOldPos = _now.MouseCurPos = corner;
  _state = state;
  Record();
}

void ActiveSqueezableCard::Update() {
  switch (_state) {
    case PaperState::Normal:
    case PaperState::Flipped:
      return;
    case PaperState::Rotating:
      Turn();
      break;
    case PaperState::Dragging:
      if (!_isPressed && !_isDragged) {
        _state = PaperState::Restoring;
      } else if (!BeginsToFlip()) {
        Drag();
      }
      break;
    case PaperState::Restoring:
      Restore();
      break;
    case PaperState::AutoFlipping:
      if (!BeginsToFlip()) _now.MouseCurPos.y += flipSpeed;
      break;
    case PaperState::Flipping:
      Flip();
      break;
  }
  Record();
}

void ActiveSqueezableCard::Turn() {
  const float step = std::min(rotateSpeed * static_cast<float>(Time::FixedStep()), _turnLeft);
  _turnLeft -= step;
  _now.EulerAngleZ = std::fmod(_now.EulerAngleZ - step + 360, 360.f);
  if (_turnLeft > 0) return;
  _now.EulerAngleZ = std::fmod(std::round(_now.EulerAngleZ), 360.f);
  _state = PaperState::Normal;
}

// A corner goes only towards the card's side of it.
void ActiveSqueezableCard::Drag() {
  const Vector2 inwards = GetPaper().Bounds().Center() - _now.MouseOldPos, pull = _mousePos - _clickedPos;
  _now.MouseCurPos =
      _now.MouseOldPos + Vector2{pull.x * inwards.x > 0 ? pull.x : 0, pull.y * inwards.y > 0 ? pull.y : 0};
}

void ActiveSqueezableCard::Restore() {
  _now.MouseCurPos = StepTowards(_now.MouseCurPos, _now.MouseOldPos, restoreSpeed);
  if ((_now.MouseCurPos - _now.MouseOldPos).Length() > 0.05f) return;
  _now.MouseOldPos = _now.MouseCurPos = {};
  _state = PaperState::Normal;
}

// It flips over the edge that the drag points to most.
bool ActiveSqueezableCard::BeginsToFlip() {
  const Rect card = GetPaper().Bounds();
  const float radius = GetPaper().CurlRadius();
  if (PeeledPart(card, _now.MouseOldPos, _now.MouseCurPos, radius) <= peeledEnough) return false;
  const Vector2 pull = _now.MouseCurPos - _now.MouseOldPos;
  const float roll = std::numbers::pi_v<float> * radius;
  const Vector2 way = std::abs(pull.x) > std::abs(pull.y)
                          ? Vector2{std::copysign(card.width + roll, pull.x), 0}
                          : Vector2{0, std::copysign(card.height + roll, pull.y)};
  _startPos = _now.MouseCurPos;
  _flipTargetPos = _now.MouseOldPos + way;
  _flipCorrectionTranslate = {-way.x, -way.y, 2 * radius};
  _state = PaperState::Flipping;
  return true;
}

void ActiveSqueezableCard::Flip() {
  _now.MouseCurPos = StepTowards(_now.MouseCurPos, _flipTargetPos, flipSpeed);
  const bool isOver = _now.MouseCurPos == _flipTargetPos;
  const float part =
      isOver ? 1 : (_now.MouseCurPos - _startPos).Length() / (_flipTargetPos - _startPos).Length();
  _now.Offset = _flipCorrectionTranslate * part;
  if (isOver) _state = PaperState::Flipped;
}

void ActiveSqueezableCard::Record() {
  _now.Timestamp = static_cast<float>(Time::Real());
  GetPaper().Show(_now);
  _unsent.Append(_now.ToFrameData());
}

}  // namespace tidewheel::table
