/*
 * Takes an avatar through walking, sitting and standing, with the sounds, triggers and facing that
 * go with them. _currentSeat is the seat it is on, and changes together with _isSitting;
 * _seatAhead is the one that a walk leads to, which Arrive hands to Sit. Walking and sitting
 * exclude each other: Move does nothing on a seat, and Sit ends the walk first. Sync brings all
 * this in line with a record at once.
 */
#include "slots/room/player.h"

#include <cmath>

#include "core/utils.h"
#include "engine/base/log.h"
#include "engine/platform/audio_manager.h"
#include "engine/ui/show_tweens.h"
#include "slots/room/neighbours.h"

namespace tidewheel::slots {

void Player::Sync(const InGamePlayerInfo& info, Seat* seat) {
  _info = info;
  // The record comes with the server's number, while this one holds the scene's, so it is taken
  // from the seat itself.
  _info.SeatIndex = _currentSeat ? _currentSeat->Index() : -1;
  SetUser(info.user_info.value());

  // Already there, so it only claims the seat again, without the sound and trigger of sitting
  // down.
  if (seat && _currentSeat.Get() == seat) return seat->Take(*this);
  // Getting up comes before Sit below, which refuses while there is a current seat.
  if (_currentSeat) {
    LeaveSeat();
  } else if (!seat && !_currentMove.IsActive()) {
    GetObject().SetPosition({info.x, info.y, 0});
    if (animator) animator->Play("Idle");
  }
  if (seat) Sit(*seat);
}

void Player::SetUser(const net::UserInfo& user) {
  _info.user_info = user;
  if (userProfileEntrance)
    userProfileEntrance->SetData(user.avatar, user.nickname, user.id, user.nationality);
  if (auto* gifts =
          giftGivingEntrance ? giftGivingEntrance->GetInChildren<IGiftGivingEntrance>(true) : nullptr) {
    gifts->SetReceiverId(user.id);
  }
}

Tween Player::Move(Vector3 point) {
  if (_currentSeat) return {};
  KillMovement();
  Trigger("Move");
  core::Utils::AudioManager().FireCustomEvent("player_move");
  const Vector3 way = point - GetObject().Position();
  SetFaceDirection(way.x > 0 ? FaceDirection::Right : FaceDirection::Left);
  // The time is distance by speed: a way of (3, 4, 0) is 5 long and takes 2.5 at a speed of 2.
  _currentMove = TweenPosition(&GetObject(), point, std::hypot(way.x, way.y, way.z) / _info.MoveSpeed())
                     .SetEase(Ease::Linear)
                     .OnComplete({*this, [this] { Arrive(); }});
  return _currentMove;
}

Tween Player::Move(Seat& seat) {
  if (_currentSeat.Get() == &seat) seat.Take(*this);  // another may have come and gone meanwhile
  if (_currentSeat) return {};
  const Tween walk = Move(seat.SeatTransform().Position());
  // Set after Move, whose KillMovement forgets the seat ahead.
  _seatAhead = &seat;
  return walk;
}

void Player::Arrive() {
  Trigger("StopSwim");
  _moveFinished.Send();
  if (_seatAhead) Sit(*_seatAhead);
}

void Player::KillMovement() {
  _seatAhead = nullptr;
  std::exchange(_currentMove, {}).Kill();
}

void Player::Sit(Seat& seat) {
  if (_currentSeat) return LogWarning("Player", "can not sit, please leave current seat first");
  KillMovement();
  core::Utils::AudioManager().FireCustomEvent("player_sit");
  _currentSeat = &seat;
  _info.SeatIndex = seat.Index();
  GetObject().SetParent(&seat.SeatTransform());
  GetObject().SetPosition(seat.SeatTransform().Position());
  seat.Take(*this);
  Trigger("Play");
  _isSitting.Set(true);
}

void Player::LeaveSeat() {
  // A walk that leads to no seat isn't stopped here.
  if (_seatAhead) {
    KillMovement();
    Trigger("StopSwim");
  }
  const Ref<Seat> seat = std::exchange(_currentSeat, nullptr);
  if (!seat) return;
  core::Utils::AudioManager().FireCustomEvent("player_leave_seat");
  _info.SeatIndex = -1;
  GetObject().SetParent(_playerGroup.Get());
  seat->Reject(*this);
  Trigger("StandUp");
  _isSitting.Set(false);
}

void Player::SetFaceDirection(FaceDirection direction) {
  // The same side must end here: the body is mirrored by negating its scale, and a second time
  // would turn it back.
  if (std::exchange(_currentDirection, direction) == direction) return;
  if (giftGivingEntrance) {
    // Half of both widths: a button of 40 on a parent of 100 goes 70 to the right, or to -70.
    const float beside = (giftGivingEntrance->Size().x + giftGivingEntrance->Parent()->Size().x) / 2;
    giftGivingEntrance->SetAnchoredPosition(
        {direction == FaceDirection::Right ? beside : -beside, giftGivingEntrance->AnchoredPosition().y});
  }
  if (bodyController) {
    const Vector3 scale = bodyController->LocalScale();
    bodyController->SetLocalScale({-scale.x, scale.y, scale.z});
  }
}

void Player::Leave() {
  LeaveSeat();
  // Ends a walk across the floor, which LeaveSeat lets go on.
  KillMovement();
  GetObject().Destroy();
}

// Of several in one frame, the last counts.
void Player::Trigger(std::string_view name) {
  if (!animator) return;
  // Arriving at a seat sets "StopSwim" and at once "Play"; the reset withdraws the first if it is
  // still pending.
  for (const char* each : {"Move", "StopSwim", "Play", "StandUp"}) animator->ResetTrigger(each);
  animator->SetTrigger(name);
}

}  // namespace tidewheel::slots
