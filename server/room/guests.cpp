/*
 * Lets the house's own players come, sit, play, stroll and go. LetGuestsAct picks one guest, has
 * ActAsGuest do one step for him and books the next. A Room acts for the player of its casino, so
 * each step is done on a Room made from the guest's own casino.
 */
#include <algorithm>
#include <array>

#include "server/account/accounts.h"
#include "server/account/people.h"
#include "server/base/luck.h"
#include "server/lobby/lobby.h"
#include "server/room/room_game.h"

namespace tidewheel::server {
namespace {

// How many of these free seats the house's players can have in that one's group. Some are left for real
// players.
int64_t SeatsToSpare(const Room& room, const std::vector<int>& free, int seat) {
  // Without groups every seat gives none and so all free seats count. With 4 free, 3 can be had in
  // a group, but 2 in a room without groups.
  const Json group = room.GroupOf(seat);
  return std::ranges::count(free, group, [&](int each) { return room.GroupOf(each); }) -
         (room.HasGroups() ? 1 : 2);
}

double Between(Casino& casino, double low, double high) {
  return std::uniform_real_distribution(low, high)(casino.random);
}

void SitSomewhere(Casino& guest, Room& room) {
  std::vector<int> free = room.FreeSeats();
  // These seats are still listed as free while a real player stands at them or walks there.
  for (PlayerId player : room.Players()) {
    if (!IsOfTheHouse(guest, player))
      std::erase_if(free, [&](int seat) { return room.IsBoundFor(player, seat); });
  }
  std::vector<int> seats = free;
  // The count needs the whole list of free seats, so the erasing is done on a copy.
  std::erase_if(seats, [&](int seat) { return SeatsToSpare(room, free, seat) <= 0; });
  if (!seats.empty()) room.TakeSeat(AnyOf(guest.random, seats));
}

// To the emptiest of a few places, so that he hides nobody. His name needs room at the sides.
void Stroll(Casino& guest, Room& room) {
  const Json floor = room.Rules()["floor"];
  if (floor.IsNone()) return;
  std::array<std::pair<double, double>, 24> places;
  for (auto& [x, y] : places) {
    x = Between(guest, floor[0].Real() + 0.5, floor[2].Real() - 0.5);
    y = Between(guest, floor[1].Real(), floor[3].Real());
  }
  const auto [x, y] =
      std::ranges::max(places, {}, [&](auto at) { return room.SpaceAt(at.first, at.second); });
  room.Move(x, y);
}

void ActAsGuest(Casino& guest, int64_t zone) {
  Room room(guest, zone);
  if (!room.Has(guest.player)) {
    room.Enter();
  } else if (room.SeatOf(guest.player) >= 0) {
    // His own seat isn't among the free ones, so 0 is enough to stay. In a group with no free seat
    // the result is -1, and he always gets up.
    if (SeatsToSpare(room, room.FreeSeats(), room.SeatOf(guest.player)) >= 0 && Happens(guest.random, 0.8)) {
      if (const auto game = RoomGame::Of(guest, zone)) game->SpinAsGuest();
      return;
    }
    room.LeaveSeat();
  } else if (Happens(guest.random, 0.5)) {
    // Of the guests who stand, half try to sit, 15 in 100 leave (0.5 × 0.3), and the others
    // stroll.
    return SitSomewhere(guest, room);
  } else if (Happens(guest.random, 0.3)) {
    return room.Leave();
  }
  Stroll(guest, room);
}

}  // namespace

void LetGuestsAct(Casino& casino, int64_t zone) {
  const std::string number = std::to_string(zone);
  const Json rooms = casino.data["games"][FindZone(casino, number).game]["rooms"];
  const Json listed = FindBy(rooms, "game_zone_id", number);
  const Json guests = (listed.IsNone() ? Room(casino, zone).Rules() : listed)["guests"];
  const auto isOfTheHouse = [&](PlayerId each) { return IsOfTheHouse(casino, each); };
  // This holds for an empty room too. No further step is booked then, so the steps end until
  // somebody calls this again.
  if (!guests.Size() || std::ranges::all_of(Room(casino, zone).Players(), isOfTheHouse)) return;
  ActAsGuest(casino.As(AnyOf(casino.random, guests).Integer()), zone);
  casino.After(Between(casino, 3, 6), "room/guests", zone);
}

Json MakeGuestGiveWay(Casino& casino, int64_t zone, int64_t seatId) {
  for (PlayerId player : Room(casino, zone).Players()) {
    Casino& guest = casino.As(player);
    Room room(guest, zone);
    const int seat = room.SeatOf(player);
    if (seat < 0 || room.SeatId(seat) != seatId || !IsOfTheHouse(casino, player)) continue;
    // He has to get up first, since Move does nothing for one who sits. The caller gets the event
    // of the seat, not that of the walk.
    const Json event = room.LeaveSeat();
    Stroll(guest, room);
    return event;
  }
  return {};
}

void SeatFirstGuests(Casino& casino) {
  for (auto [name, game] : casino.data["games"].Members()) {
    for (Json entry : game["rooms"]) {
      const std::string zone = entry["game_zone_id"].Text();
      // A room with any shared data is passed over, so a second call seats nobody again.
      if (casino.Shared("rooms/" + zone).Size()) continue;
      // Adding to i rather than subtracting from the unsigned size keeps an empty list from
      // wrapping round.
      for (size_t i = 0; i + 1 < entry["guests"].Size(); ++i) {  // the last one is still to come
        Casino& guest = casino.As(entry["guests"][i].Integer());
        Room room(guest, std::stoll(zone));
        room.Enter();
        SitSomewhere(guest, room);
      }
    }
  }
}

}  // namespace tidewheel::server
