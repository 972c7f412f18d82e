/*
 * A seat holds at most one player, in a property that others can watch, and the list of seats
 * finds one by its number.
 */
#include "slots/room/seat.h"

#include "engine/base/log.h"
#include "slots/room/player.h"

namespace tidewheel::slots {

Stream<bool> Seat::IsTaken() const {
  return _player.Values().Map([](const Ref<Player>& player) { return static_cast<bool>(player); });
}

void Seat::Take(Player& player) {
  if (_player.Current() && _player.Current().Get() != &player)
    LogError("Seat", "Seat is not available! Force to sit");
  // A player who is replaced isn't told here; his later Reject finds another on the seat and
  // leaves it alone.
  _player.Set(&player);
  player.SetFaceDirection(playerFaceDirection);
}

void Seat::Reject(const Player& player) {
  if (_player.Current().Get() == &player) _player.Set(nullptr);
}

void Seats::Created() {
  if (seats.empty()) {
    for (Seat* seat : GetObject().GetAllInChildren<Seat>(true)) seats.emplace_back(seat);
  }
  for (const Ref<Seat>& seat : seats) {
    // Find gives the first match, so the second of two seats numbered 2 gets the other one back
    // and is logged.
    if (Find(seat->Index()) != seat.Get()) LogError("Seats", "two seats have the number {}", seat->Index());
  }
}

Seat* Seats::Find(int index) const {
  auto found = std::ranges::find(seats, index, [](const Ref<Seat>& seat) { return seat->Index(); });
  return found == seats.end() ? nullptr : found->Get();
}

}  // namespace tidewheel::slots
