#pragma once

#include <optional>
#include <vector>

#include "server/base/casino.h"

// The rooms in which players see each other. A game has them when its file has a "room":
//
//   "room": {"seats": [[-1.7, 0], [1.7, 0]], "floor": [-3, -2, 3, 1], "door": [0, -2]}
//
// Where guests shouldn't stand, there may be "obstacles", like the seats. Each zone of it is one room then.
// Entering the game leads into it, and "sync" is answered with "sync_room". With "seats_at_once": true, who
// enters is given the first free seat, or else that of one of the house's players; he is refused when there
// is none. Without a "floor" nobody walks about, and only those who sit are seen. Such a room may have
// "groups": the seats of each. Who comes in chooses his group, and can then sit there, until he leaves the
// game.
//
//   "groups": {"bakers": [0, 1, 2, 3], "sailors": [4, 5, 6, 7]}
//
// An entry of its "rooms" may have "guests", ids of the house's own players, who come, sit and go.
// Those of the "room" itself visit the zones of its levels.
namespace tidewheel::server {

// A room, as the Casino's player has it before him. What he does there is told to the others, where he sits
// also to himself, and gives the events for his answer.
class Room {
 public:
  Room(Casino& casino, int64_t zone);
  // That of a game session; refuses the call unless he is in it.
  static Room Of(Casino& casino, const Json& session);
  // The one that he is in now, if there is one.
  static std::optional<Room> Present(Casino& casino);

  // The game's "room"; none where the zone has no such thing.
  const Json& Rules() const { return _rules; }
  // For Casino::PushOn and Relay. Its messages are "message RoomChannel/<action>", and have the zone as
  // call.channel["room"].
  Json Channel() const;

  std::vector<PlayerId> Players() const;
  bool Has(PlayerId player) const { return !PlaceOf(player).IsNone(); }
  int SeatOf(PlayerId player) const;  // -1 while he stands
  std::vector<int> FreeSeats() const;
  bool HasGroups() const { return !_rules["groups"].IsNone(); }
  Json GroupOf(int seat) const;  // none without groups
  // Whether he stands there, or is on his way: a walk is told when it begins, a seat asked for when it ends.
  bool IsBoundFor(PlayerId player, int seat) const;
  // How far the nearest seat, obstacle or other player is; below 0 where their name tags would touch, or he
  // would stand right in front of it.
  double SpaceAt(double x, double y) const;
  // Of all who are there (social/conversations.h).
  Json Conversation() const;
  int64_t SeatId(int seat) const { return _zone * 100 + seat; }
  Json SyncEvent() const;

  void Enter();
  void Leave();
  void ChooseGroup(const std::string& group);  // refuses the call while he sits, and when that is full
  // These give none when he can't: he sits, or doesn't; the seat is taken.
  Json Move(double x, double y);  // to the nearest place on the floor
  Json StepForward();             // off the one who sits where he stands
  Json TakeSeat(int seat);
  Json LeaveSeat();

 private:
  Json Places() const;
  Json PlaceOf(PlayerId player) const;
  Json Describe(const Json& place) const;
  Json SyncGroupsEvent() const;
  // Whether as many others have chosen it as it has seats. The house's players make room.
  bool IsFull(const std::string& group) const;
  void SendGuestAway();
  Json EventOfHis(const char* type, const Json& members) const;
  Json Tell(const char* type, const Json& members);
  Json TellOfSeat(const char* type, int seat);

  Casino& _casino;
  int64_t _zone;
  Json _rules;
};

// One step of the house's own players in this room, and the next later, while anybody else is there.
void LetGuestsAct(Casino& casino, int64_t zone);
// One of the house's own who has this seat gets up; gives that event, or none. While he walks to a seat,
// the games still show it as free.
Json MakeGuestGiveWay(Casino& casino, int64_t zone, int64_t seatId);
// In rooms that nobody has ever seen, some sit already.
void SeatFirstGuests(Casino& casino);

}  // namespace tidewheel::server
