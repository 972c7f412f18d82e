#pragma once

#include "engine/controls/touch/pointer.h"
#include "slots/room/neighbours.h"
#include "slots/room/player.h"
#include "slots/room/room_service.h"

namespace tidewheel::slots {

// On a room's floor.
class TapDetector : public Component, public IPointerPress {
 public:
  // Where it is pressed, in the world.
  const Subject<Vector3>& OnTap() const { return _taps; }
  void PointerPressed(const PointerEvent& event) override;

 private:
  Subject<Vector3> _taps;

  BOOST_DESCRIBE_CLASS(TapDetector, (Component), (), (), ())
};

// The player's own side of a room: asks the server for what his taps mean.
class CurrentPlayerController : public Component, public ISittingStatus {
 public:
  Property<Ref<Player>> Myself;  // none until the room has his avatar
  // Silent until then.
  Stream<bool> IsSitting() const override;

  // Only while he stands.
  void Move(Vector3 point);
  void Move(Seat& seat);  // and asks for it when he has arrived

  void Sit(const Seat& seat);
  void LeaveSeat() { _gameService->LeaveSeat(); }

 private:
  void Started() override;
  Stream<Ref<Player>> Avatars() const;
  bool CanWalk() const { return Myself.Current() && !Myself.Current()->IsSitting().Current(); }

  Ref<TapDetector> tapDetector;  // may be missing
  Injected<IMultiplePlayerGameService> _gameService;

  Ref<Seat> _seatToSit;
  Subscription _arrivals;

  BOOST_DESCRIBE_CLASS(CurrentPlayerController, (Component), (), (), (tapDetector, _gameService))
};

}  // namespace tidewheel::slots
