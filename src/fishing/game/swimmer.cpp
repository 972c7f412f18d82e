/*
 * Moves objects along their right axis, turns them little by little and reports those that are
 * outside their live area. Each frame a swimming one first moves, then turns; the check of the
 * area runs on its own timer, even for one that stands. The area is worked out when it is set, so
 * a later change of BoundCircleRadius needs another SetLiveDimension.
 */
#include "fishing/game/swimmer.h"

#include "fishing/base/over_time.h"
#include "fishing/base/plane.h"
#include "fishing/game/game_main.h"

namespace tidewheel::fishing {

namespace {

// Steps shrink with the angle that is left, so a turn would hardly ever reach its end; past this
// part it counts as made.
constexpr float partOfTurnMade = 0.95f;

}  // namespace

void Swimmer::Created() { SetLiveDimension(Defines::ClearFishRadius); }

void Swimmer::SetLiveDimension(float radiusMulti) {
  _liveArea = Grown(Game().WorldDimension(), BoundCircleRadius * radiusMulti);
}

bool Swimmer::IsInWorld() const { return Game().WorldDimension().Contains(GetObject().Position().XY()); }

void Swimmer::CopyDataTo(Swimmer& other) const {
  other.BoundCircleRadius = BoundCircleRadius;
  other.Speed = Speed;
  other.RotateSpd = RotateSpd;
  // Has to follow the copy of the radius, from which it works out the area.
  other.SetLiveDimension(Defines::ClearFishRadius);
}

void Swimmer::Rotate(float angle) {
  _turn = angle;
  _turned = 0;
  EvtRotateStart.Raise(angle);
}

void Swimmer::Update() {
  const float seconds = FrameTime();
  if (_state == State::Swim) {
    Object& object = GetObject();
    object.SetLocalPosition(object.LocalPosition() + object.LocalRotation() * Vector3(Speed * seconds, 0));
    if (_turn != 0) Turn(seconds);
  }
  if (_untilCheck < 0) {
    _untilCheck = checkLiveInterval;
    if (!IsInLiveArea()) EvtSwimOutLiveArea.Raise();
  }
  _untilCheck -= seconds;
}

void Swimmer::Turn(float seconds) {
  // Not 0, as Update sees to that, for it is divided by. At 180 degrees a second and frames of
  // 0.02 s, a turn of 90 makes 3.6 degrees, then 3.456, and ends beyond 85.5.
  const float whole = std::abs(_turn);
  // A small turn is over within one frame, and must not go beyond its angle.
  const float step = std::min(RotateSpd * seconds / whole, 1.f) * (whole - _turned);
  GetObject().SetLocalRotation(GetObject().LocalRotation() * AboutZ(std::copysign(step, _turn)));
  _turned += step;
  if (_turned > partOfTurnMade * whole) _turn = 0;
}

void DestroyWhenSwimmerOut::Created() {
  GetObject()
      .GetNeeded<Swimmer>()
      .EvtSwimOutLiveArea.Subscribe([this] { GetObject().Destroy(); })
      .EndWith(*this);
}

void FishDimenSetWhenEnterWorld::Created() { _swimmer = GetObject().GetNeeded<Swimmer>(); }

void FishDimenSetWhenEnterWorld::Update() {
  if (!_swimmer->IsInWorld()) return;
  _swimmer->SetLiveDimension(Defines::ClearFishRadius);
  // Once is enough: only this component goes, and the swimmer keeps the area just set.
  GetObject().Remove(*this);
}

}  // namespace tidewheel::fishing
