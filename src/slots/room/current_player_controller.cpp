/*
 * Turns taps and chosen seats into requests to the server, and moves no avatar itself. A seat
 * takes two steps: Move(Seat&) asks for a walk and remembers the seat, and when the avatar in
 * Myself reports its arrival, Sit asks for the seat by its id. A tap on the floor in between
 * forgets the seat.
 */
#include "slots/room/current_player_controller.h"

#include "engine/base/log.h"

namespace tidewheel::slots {

void TapDetector::PointerPressed(const PointerEvent& event) {
  const std::optional<Vector2> local = PointOn(GetObject(), event.screen);
  if (!local) return;
  const Vector3 point = GetObject().PointToWorld({local->x, local->y, 0});
  _taps.Send({point.x, point.y, 0});
  LogInfo("TapDetector", "On Tap => ({:.2f}, {:.2f}, 0.00)", point.x, point.y);
}

void CurrentPlayerController::Started() {
  if (tapDetector) tapDetector->OnTap().Subscribe([this](Vector3 point) { Move(point); }).EndWith(*this);
  auto arrive = [this] {
    if (_seatToSit) Sit(*_seatToSit);
  };
  Avatars()
      .Subscribe([this, arrive](const Ref<Player>& avatar) {
        _arrivals = avatar->OnMoveFinished().Subscribe(arrive);
      })
      .EndWith(*this);
}

Stream<Ref<Player>> CurrentPlayerController::Avatars() const {
  return Myself.Values().Filter([](const Ref<Player>& avatar) { return static_cast<bool>(avatar); });
}

Stream<bool> CurrentPlayerController::IsSitting() const {
  // Switch follows the newest avatar, so a replaced one no longer has a say.
  return Avatars().Map([](const Ref<Player>& avatar) { return avatar->IsSitting().Values(); }).Switch();
}

void CurrentPlayerController::Move(Vector3 point) {
  if (!CanWalk()) return;
  _seatToSit = nullptr;
  _gameService->Move({point.x, point.y});
}

void CurrentPlayerController::Move(Seat& seat) {
  if (!CanWalk()) return;
  // Goes before the next line, because Move(Vector3) clears _seatToSit.
  Move(seat.SeatTransform().Position());
  _seatToSit = &seat;
}

void CurrentPlayerController::Sit(const Seat& seat) {
  // Cleared first, so that a later arrival doesn't ask for the same seat again.
  _seatToSit = nullptr;
  if (seat.Info()) _gameService->Sit(seat.Info()->id);
}

}  // namespace tidewheel::slots
