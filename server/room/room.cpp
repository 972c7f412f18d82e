/*
 * Keeps who is in a room, where he stands and which seat he has, and tells the players there of
 * changes. All of this lives in the shared record and is read afresh by each method, so several
 * Room objects of one zone agree. A player has a place from Enter to Leave, and the methods that
 * move or seat him change that place before they send the event. The group he has chosen is kept
 * with the player, under "visit", and not in the room.
 */
#include "server/room/room.h"

#include <algorithm>
#include <cmath>

#include "engine/json/record.h"
#include "server/account/accounts.h"
#include "server/account/people.h"
#include "server/base/events.h"
#include "server/games/game_sessions.h"
#include "server/lobby/lobby.h"
#include "server/social/conversations.h"

// Shared("rooms/<zone>") has "places": {"player", "x", "y", "seat"} for each who is there,
// and the id of its "conversation".
namespace tidewheel::server {

Room::Room(Casino& casino, int64_t zone)
    : _casino(casino),
      _zone(zone),
      _rules(casino.data["games"][FindZone(casino, std::to_string(zone)).game]["room"]) {}

Room Room::Of(Casino& casino, const Json& session) {
  Room room(casino, session["zone"].Integer());
  if (!room.Has(casino.player))
    throw Refusal(422, "he isn't in this room",
                  Event(room.HasGroups() ? "need_sync" : "render_player_expire"));
  return room;
}

std::optional<Room> Room::Present(Casino& casino) {
  const Json session = PresentSession(casino);
  if (session.IsNone()) return std::nullopt;
  Room room(casino, FromJson<int64_t>(session["zone"]));
  if (room.Rules().IsNone() || !room.Has(casino.player)) return std::nullopt;
  return room;
}

Json Room::Channel() const { return Json::Object({{"channel", "RoomChannel"}, {"room", _zone}}); }

Json Room::Places() const { return _casino.Shared("rooms/" + std::to_string(_zone))["places"]; }
Json Room::PlaceOf(PlayerId player) const { return FindBy(Places(), "player", std::to_string(player)); }

std::vector<PlayerId> Room::Players() const {
  std::vector<PlayerId> players;
  for (Json place : Places()) players.push_back(place["player"].Integer());
  return players;
}

int Room::SeatOf(PlayerId player) const { return Has(player) ? FromJson<int>(PlaceOf(player)["seat"]) : -1; }

// Seats have no record of their own: one is free when no place names it. Giving up the place
// therefore frees the seat.
std::vector<int> Room::FreeSeats() const {
  std::vector<int> seats;
  for (int seat = 0; seat < static_cast<int>(_rules["seats"].Size()); ++seat) {
    if (FindBy(Places(), "seat", std::to_string(seat)).IsNone()) seats.push_back(seat);
  }
  return seats;
}

Json Room::GroupOf(int seat) const {
  for (auto [group, seats] : _rules["groups"].Members()) {
    if (Holds(seats, seat)) return group;
  }
  return {};
}

bool Room::IsBoundFor(PlayerId player, int seat) const {
  constexpr double reach = 0.5;
  const Json place = PlaceOf(player), point = _rules["seats"][static_cast<size_t>(seat)];
  // With a seat at (1.7, 0), a player at (1.4, 0.3) is about 0.42 away and counts as bound for it.
  return std::hypot(place["x"].Real() - point[0].Real(), place["y"].Real() - point[1].Real()) < reach;
}

Json Room::Conversation() const {
  const Json room = _casino.Shared("rooms/" + std::to_string(_zone));
  // The conversation is opened when first needed, and its id is stored so that later calls find
  // the same one. This changes the shared record although the method is const.
  if (room["conversation"].IsNone()) room.Set("conversation", OpenConversation(_casino, "room", {})["id"]);
  return _casino.Shared("conversations/" + room["conversation"].Text());
}

Json Room::Describe(const Json& place) const {
  const Json user = BriefInfo(_casino.As(place["player"].Integer()));
  return Json::Object(
      {{"user_uuid", user["uuid"]}, {"x", place["x"]}, {"y", place["y"]}, {"user_info", user}});
}

Json Room::SyncGroupsEvent() const {
  const Json told = Json::Array();
  for (auto [group, seats] : _rules["groups"].Members()) {
    for (size_t index = 0; index < seats.Size(); ++index) {
      const Json place = FindBy(Places(), "seat", seats[index].Text()),
                 user = place.IsNone() ? Json() : BriefInfo(_casino.As(place["player"].Integer()))["uuid"];
      told.Append(Json::Object({{"id", std::to_string(SeatId(FromJson<int>(seats[index])))},
                                {"group", group},
                                {"index", index},
                                {"user_uuid", user}}));
    }
  }
  // "group" is the choice of the casino's own player, so this event is meant for him and not for
  // the whole room.
  return Event("sync_voting_room",
               Json::Object({{"group", _casino.Kept("visit")["group"]}, {"seats", told}}));
}

Json Room::SyncEvent() const {
  if (HasGroups()) return SyncGroupsEvent();
  const Json players = Json::Array(), seats = Json::Array();
  for (int seat = 0; seat < static_cast<int>(_rules["seats"].Size()); ++seat) {
    seats.Append(Json::Object({{"index", seat}, {"id", SeatId(seat)}, {"user_uuid", nullptr}}));
  }
  for (Json place : Places()) {
    // For one who stands, the seat -1 turns into a huge index. The check below relies on that
    // giving none.
    const Json player = Describe(place), seat = seats[static_cast<size_t>(place["seat"].Integer())];
    players.Append(player);
    // The seat shares its data with the entry in the list, so this fills in the list.
    if (!seat.IsNone()) seat.Set("user_uuid", player["user_uuid"]);
  }
  return Event("sync_room", Json::Object({{"players", players}, {"seats", seats}}));
}

Json Room::EventOfHis(const char* type, const Json& members) const {
  const Json event = Event(type, members);
  event.Set("user_uuid", _casino.Kept("player")["profile"]["uuid"]);
  return event;
}

Json Room::Tell(const char* type, const Json& members) {
  const Json event = EventOfHis(type, members);
  _casino.Relay(Channel(), event);
  return event;
}

// To himself as well: that somebody has sat there before may reach him later than the answer.
Json Room::TellOfSeat(const char* type, int seat) {
  const Json event = EventOfHis(type, Json::Object({{"seat_id", SeatId(seat)}}));
  _casino.PushOn(Channel(), event);
  return event;
}

void Room::Enter() {
  // Entering again must not add a second place for the same player.
  if (Has(_casino.player)) return;
  const Json door = _rules["door"];
  const double x = FromJson<double>(door[0]), y = FromJson<double>(door[1]);
  const auto spaceBeside = [&](double aside) { return SpaceAt(x + aside, y); };
  // Of the four spots beside the door he gets the one with the most space. Among equals the first
  // in the list wins, so an empty room puts him 0.7 to the left unless a seat or obstacle is
  // nearer there.
  const double aside = door.IsNone() ? 0 : std::ranges::max({-0.7, 0.7, -2.1, 2.1}, {}, spaceBeside);
  const Json place = Json::Object({{"player", _casino.player}, {"x", x + aside}, {"y", y}, {"seat", -1}});
  ListIn(_casino.Shared("rooms/" + std::to_string(_zone)), "places").Append(place);
  AddMember(_casino, Conversation(), _casino.player);
  if (!HasGroups()) Tell("enter", Describe(place));
  // He was away for long, and others have come.
  if (const Json visit = _casino.Kept("visit"); !visit["group"].IsNone() && IsFull(visit["group"].Text()))
    visit.RemoveMember("group");
  if (_rules["seats_at_once"] != true) return;
  // One guest of the house may give up his seat to a real player, hence the second look at the
  // free seats. A guest who enters himself drives nobody out.
  if (FreeSeats().empty()) SendGuestAway();
  if (FreeSeats().empty()) throw Refusal(422, "the room is full", ErrorEvent("room_is_full"));
  TakeSeat(FreeSeats().front());
}

// For a real player.
void Room::SendGuestAway() {
  if (IsOfTheHouse(_casino, _casino.player)) return;
  for (PlayerId player : Players()) {
    // Leave acts for the player of its casino, so it needs a Room made for the guest. One seat is
    // enough, and the loop ends there.
    if (IsOfTheHouse(_casino, player) && SeatOf(player) >= 0) return Room(_casino.As(player), _zone).Leave();
  }
}

void Room::Leave() {
  if (!Has(_casino.player)) return;
  // His seat goes with the place, so one who leaves while sitting sends "leave" and no
  // "leave_seat".
  Places().RemoveElement(PlaceOf(_casino.player));
  RemoveMember(_casino, Conversation(), _casino.player);
  Tell("leave", {});
}

void Room::ChooseGroup(const std::string& group) {
  if (_rules["groups"][group].IsNone()) throw Refusal(422, "there is no group " + group);
  if (SeatOf(_casino.player) >= 0) throw Refusal(422, "he sits for another", Event("need_sync"));
  if (IsFull(group)) throw Refusal(422, "no seat is left for him", ErrorEvent("side_is_full"));
  // This reserves no particular seat, but TakeSeat lets a real player sit only in the group noted
  // here.
  _casino.Kept("visit").Set("group", group);
}

bool Room::IsFull(const std::string& group) const {
  // Choices are counted, not taken seats, so one who has chosen and still stands counts too. He
  // himself is left out, so that he can choose his group again. With 4 seats, 3 others leave room
  // for him and 4 don't.
  const auto others = std::ranges::count_if(Players(), [&](PlayerId each) {
    return each != _casino.player && _casino.As(each).Kept("visit")["group"] == Json(group);
  });
  return others >= static_cast<int64_t>(_rules["groups"][group].Size());
}

// The nearest thing decides, so the result is the least value over seats, obstacles and other
// players. It stays infinite when there are none.
double Room::SpaceAt(double x, double y) const {
  constexpr double tagWidth = 1.35, tagHeight = 0.36, bodyWidth = 0.6, bodyHeight = 1.1;
  double space = INFINITY;
  auto keepOff = [&](const Json& itsX, const Json& itsY) {
    const double aside = std::abs(FromJson<double>(itsX) - x), behind = std::abs(FromJson<double>(itsY) - y);
    const bool tagsTouch = aside < tagWidth && behind < tagHeight;
    const bool hidesIt = aside < bodyWidth && y < FromJson<double>(itsY) && behind < bodyHeight;
    // Touching tags always rank below standing in front: they give less than -0.6, the other from
    // -0.6 up to 0. A tag 1.0 aside and 0.2 behind gives 1.0 - 1.35 - 0.6 = -0.95. Standing 0.2
    // aside and 0.8 in front gives 0.2 - 0.6 = -0.4. Elsewhere it is the plain distance.
    space = std::min(space, tagsTouch ? aside - tagWidth - bodyWidth
                            : hidesIt ? aside - bodyWidth
                                      : std::hypot(aside, behind));
  };
  for (const char* fixed : {"seats", "obstacles"}) {
    for (Json each : _rules[fixed]) keepOff(each[0], each[1]);
  }
  for (Json place : Places()) {
    // His own place is skipped, or the spot where he stands would always seem taken.
    if (place["player"].Integer() != _casino.player) keepOff(place["x"], place["y"]);
  }
  return space;
}

Json Room::Move(double x, double y) {
  const Json place = PlaceOf(_casino.player), floor = _rules["floor"];
  if (place["seat"] != -1 || floor.IsNone()) return {};
  // The clamped point is stored at once and sent below, so the others see the place that he really
  // gets.
  place.Set("x", std::clamp(x, floor[0].Real(), floor[2].Real()));
  place.Set("y", std::clamp(y, floor[1].Real(), floor[3].Real()));
  return Tell("move", Pick(place, {"x", "y"}));
}

Json Room::StepForward() {
  const Json place = PlaceOf(_casino.player);
  // A lower y is nearer to the viewer. Move keeps him on the floor: from -1.5, with a floor that
  // begins at -2, he comes to -2 and not to -2.3.
  return Move(place["x"].Real(), place["y"].Real() - 0.8);
}

Json Room::TakeSeat(int seat) {
  const Json place = PlaceOf(_casino.player), point = _rules["seats"][static_cast<size_t>(seat)];
  // A number that is no seat isn't among the free ones either, so it ends here before its point is
  // used.
  if (place["seat"] != -1 || std::ranges::count(FreeSeats(), seat) == 0) return {};
  // The house's players choose no group and may sit in any.
  if (HasGroups() && !IsOfTheHouse(_casino, _casino.player) &&
      GroupOf(seat) != _casino.Kept("visit")["group"])
    return {};
  place.Set("seat", seat);
  // He is put on the seat's point, so that SpaceAt and the sync events find him where he sits.
  place.Set("x", FromJson<double>(point[0]));
  place.Set("y", FromJson<double>(point[1]));
  return TellOfSeat("take_seat", seat);
}

Json Room::LeaveSeat() {
  const int seat = SeatOf(_casino.player);
  if (seat < 0) return {};
  // His x and y stay those of the seat, so until he moves he stands right there, and IsBoundFor
  // still holds for it.
  PlaceOf(_casino.player).Set("seat", -1);
  return TellOfSeat("leave_seat", seat);
}

}  // namespace tidewheel::server
