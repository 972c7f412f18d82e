#pragma once

#include "account/people/user_profile_entrance.h"
#include "engine/animate/animator.h"
#include "engine/stream/subject.h"
#include "engine/tween/tween.h"
#include "slots/room/seat.h"

namespace tidewheel::slots {

// Somebody's avatar in a room. It does only what the room tells it, also the player's own.
class Player : public Component {
 public:
  // Its SeatIndex is that of the scene's seat which it is on now.
  const InGamePlayerInfo& PlayerInfo() const { return _info; }
  const ReadOnlyProperty<bool>& IsSitting() const { return _isSitting; }
  Seat* CurrentSeat() const { return _currentSeat.Get(); }
  // A walk has arrived, and wasn't ended before.
  const Signal& OnMoveFinished() const { return _moveFinished; }

  // Is on this seat at once. Without one it gets up where it sits, goes on where it walks, and else stands
  // where the record says.
  void Sync(const InGamePlayerInfo& info, Seat* seat);
  // Whose it is, as others see him now.
  void SetUser(const net::UserInfo& user);

  // In place of the walk under way. None, and nothing happens, while it sits.
  Tween Move(Vector3 point);
  Tween Move(Seat& seat);  // and sits down there
  void KillMovement();

  void Sit(Seat& seat);
  // Gets up, or stops on its way to a seat.
  void LeaveSeat();
  void SetFaceDirection(FaceDirection direction);
  // Frees its seat, and is destroyed.
  void Leave();

 private:
  void Created() override { _playerGroup = GetObject().Parent(); }
  void Arrive();
  void Trigger(std::string_view name);

  // Each may be missing.
  Ref<account::UserProfileEntrance> userProfileEntrance;
  Ref<Object> giftGivingEntrance;  // stands on the side that it faces; has an IGiftGivingEntrance, or below
  Ref<Animator> animator;          // the state "Idle"; the triggers "Move", "StopSwim", "Play", "StandUp"
  Ref<Object> bodyController;      // faces left, and is mirrored

  InGamePlayerInfo _info;
  Ref<Seat> _currentSeat, _seatAhead;
  Property<bool> _isSitting;
  Signal _moveFinished;
  FaceDirection _currentDirection = FaceDirection::Left;
  Ref<Object> _playerGroup;  // where it lives while it stands
  Tween _currentMove;

  BOOST_DESCRIBE_CLASS(Player, (Component), (), (),
                       (userProfileEntrance, giftGivingEntrance, animator, bodyController))
};

}  // namespace tidewheel::slots
