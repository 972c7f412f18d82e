#pragma once

#include <boost/describe/enum.hpp>

#include "engine/object/object.h"
#include "engine/stream/property.h"
#include "slots/room/room_info.h"

namespace tidewheel::slots {

class Player;

enum class FaceDirection { Left, Right };
BOOST_DESCRIBE_ENUM(FaceDirection, Left, Right)

class Seat : public Component {
 public:
  int Index() const { return index; }
  // Where an avatar walks to, and what it hangs on while it sits.
  Object& SeatTransform() const { return seatTransform ? *seatTransform : GetObject(); }

  // None for a seat that the server hasn't named.
  const std::optional<SeatInfo>& Info() const { return _info; }
  void Sync(std::optional<SeatInfo> info) { _info = std::move(info); }

  const ReadOnlyProperty<Ref<Player>>& Occupant() const { return _player; }
  Stream<bool> IsTaken() const;
  // Also from another, which is logged.
  void Take(Player& player);
  // Nothing happens unless he is the one on it.
  void Reject(const Player& player);

 private:
  int index = 0;
  FaceDirection playerFaceDirection = FaceDirection::Left;
  Ref<Object> seatTransform;  // none: its own object

  std::optional<SeatInfo> _info;
  Property<Ref<Player>> _player;

  BOOST_DESCRIBE_CLASS(Seat, (Component), (), (), (index, playerFaceDirection, seatTransform))
};

class Seats : public Component {
 public:
  const std::vector<Ref<Seat>>& AllSeats() const { return seats; }
  // None when the scene has no seat of this number.
  Seat* Find(int index) const;

 private:
  void Created() override;

  std::vector<Ref<Seat>> seats;  // none: all below

  BOOST_DESCRIBE_CLASS(Seats, (Component), (), (), (seats))
};

}  // namespace tidewheel::slots
