#include <fmt/format.h>

#include <cmath>

#include "engine/json/record.h"
#include "server/account/accounts.h"
#include "server/account/people.h"
#include "server/account/words.h"
#include "server/base/events.h"
#include "server/games/game_sessions.h"
#include "server/room/room.h"
#include "server/social/conversations.h"
#include "server/social/friends.h"

namespace tidewheel::server {
namespace {

constexpr double longestAbsence = 30;  // seconds without a line, after which a player has left

Room RoomOfCall(Casino& casino, const Call& call) {
  return Room::Of(casino, FindSession(casino, call.Part(1)));
}
bool HasRoom(Casino& casino, const Json& session) {
  return !casino.data["games"][session["game"].Text()]["room"].IsNone();
}

// Who wants what can't be, or asks again, has to see how things stand. That is no part of the answer, which
// may come later than what others do next: his game asks for it, and knows when to ask again.
Json DoneOrSync(const Json& event) { return Events({event.IsNone() ? Event("need_sync") : event}); }

double Coordinate(const Call& call, const char* name) {
  std::string text = call.Field(name);
  std::erase(text, ',');
  const auto value = FromJson<double>(text);
  if (!std::isfinite(value)) throw Refusal(400, "no place: " + text);
  return value;
}

Json Walk(Casino& casino, const Call& call) {
  Room room = RoomOfCall(casino, call);
  return DoneOrSync(room.Move(Coordinate(call, "x"), Coordinate(call, "y")));
}

Json SitDown(Casino& casino, const Call& call) {
  Room room = RoomOfCall(casino, call);
  if (room.SeatOf(casino.player) >= 0) return DoneOrSync({});
  const int64_t wanted = call.Number("seat_id");
  // In the answer too, which is there before the channel's word of it.
  const Json events = EventList(MakeGuestGiveWay(casino, room.Channel()["room"].Integer(), wanted));
  for (int seat : room.FreeSeats()) {
    if (room.SeatId(seat) != wanted) continue;
    const Json taken = room.TakeSeat(seat);
    if (taken.IsNone()) return DoneOrSync({});  // it is another group's
    events.Append(taken);
    return Json::Object({{"events", events}});
  }
  // Another was quicker.
  const Json step = room.StepForward();
  return step.IsNone() ? DoneOrSync({}) : Events({Event("need_sync"), step});
}

Json ChooseGroup(Casino& casino, const Call& call) {
  Room room = RoomOfCall(casino, call);
  room.ChooseGroup(call.Field("group"));
  return Events({});
}

Json GetUp(Casino& casino, const Call& call) {
  Room room = RoomOfCall(casino, call);
  return DoneOrSync(room.LeaveSeat());
}

// Its own, or that of the "room" itself, which is the game's.
std::string NameOfRoom(Casino& casino, const Json& session, bool withGame = false) {
  const Json game = casino.data["games"][session["game"].Text()];
  const Json own = FindBy(game["rooms"], "game_zone_id", session["zone"].Text())["name"];
  const std::string ofGame = InHisWords(casino, game["room"]["name"]);
  return own.IsNone() ? ofGame : (withGame ? ofGame + ", " : "") + InHisWords(casino, own);
}

Json Message(Casino& casino, const char* about, const std::string& name, const std::string& room = {}) {
  const std::string text = InHisLanguage(casino, casino.data["social"]["room_invitations"][about]).Text();
  return Event("render_dialog",
               Json::Object({{"content", fmt::format(fmt::runtime(text), fmt::arg("name", name),
                                                     fmt::arg("room", room))}}));
}

// The house's own players come at once. Another is asked between two of his bets, and finds the way himself.
Json Invite(Casino& casino, const Call& call) {
  const Json session = FindSession(casino, call.Part(1)), channel = Room::Of(casino, session).Channel();
  Casino& invited = FindPlayer(casino, call.Field("user_id"));
  CheckNotBlocked(casino, invited.player);
  if (IsOfTheHouse(casino, invited.player)) {
    Room(invited, channel["room"].Integer()).Enter();
    return Events({});
  }
  const std::string name = BriefInfo(invited)["nickname"].Text();
  if (!invited.Listens()) return Events({Message(casino, "away", name)});
  const Json question =
      Message(invited, "asked", BriefInfo(casino)["nickname"].Text(), NameOfRoom(invited, session, true));
  casino.Push(invited.player,
              Event("run_events_when_no_betting", Json::Object({{"events", Json::Array({question})}})));
  return Events({Message(casino, "sent", name)});
}

// Of a game with real rooms, who sits there now.
Json GetRooms(Casino& casino, const Call& call) {
  const Json game = casino.data["games"][call.Part(0)], list = Json::Array();
  if (game.IsNone()) throw Refusal(404, "no such game: " + call.Part(0));
  for (Json entry : game["rooms"].Copy()) {
    list.Append(entry);
    entry.Set("name", InHisWords(casino, entry["name"]));
    if (game["room"].IsNone()) continue;
    entry.RemoveMember("guests");
    const Room room(casino, FromJson<int64_t>(entry["game_zone_id"]));
    for (PlayerId player : room.Players()) {
      const Json mate = Pick(BriefInfo(casino.As(player)), {"id", "avatar"});
      mate.Set("seat", room.SeatOf(player));
      if (room.SeatOf(player) >= 0) ListIn(entry, "roommates").Append(mate);
    }
  }
  return list;
}

void ComeIn(Casino& casino, const Occasion& entered) {
  if (!HasRoom(casino, entered.about)) return;
  const int64_t zone = entered.about["zone"].Integer();
  Room room(casino, zone);
  room.Enter();
  const Json conversation = ConversationRecord(casino, room.Conversation());
  conversation.Set("group_name", NameOfRoom(casino, entered.about));
  const Json talk = Json::Object(
      {{"conversation", conversation}, {"messages", PageOfMessages(casino, room.Conversation())}});
  entered.events.Append(Event("set_game_conversation", talk));
  casino.After(longestAbsence, "room/absence", zone);
  casino.As(nobody).After(2, "room/guests", zone);
  const Json params = Json::Object({{"room", zone}});
  entered.events.Append(
      Event("subscribe_game_channel", Json::Object({{"channel", "RoomChannel"}, {"params", params}})));
}

void ShowRoom(Casino& casino, const Occasion& synced) {
  if (!HasRoom(casino, synced.about)) return;
  // He asked before he left, or hasn't heard that he has.
  const bool hasLeft = PresentSession(casino)["id"] != synced.about["id"];
  if (hasLeft) return synced.events.Append(Event("force_leave_machine"));
  Room room(casino, synced.about["zone"].Integer());
  if (room.HasGroups()) room.Enter();
  synced.events.Append(room.Has(casino.player) ? room.SyncEvent() : Event("render_player_expire"));
}

void GoOut(Casino& casino, const Occasion& left) {
  if (HasRoom(casino, left.about)) Room(casino, left.about["zone"].Integer()).Leave();
}

// Also one who has been away for too long: the sync that follows tells him.
Json Admit(Casino& casino, const Call& call) {
  const Json zone = PresentSession(casino)["zone"];
  if (zone.IsNone() || zone != call.channel["room"]) throw Refusal(403, "he hasn't entered this room");
  return Events({});
}

Json NoteAbsence(Casino& casino, const Call& call) {
  casino.After(longestAbsence, "room/absence", call.channel["room"]);
  return Events({});
}

Json EndAbsence(Casino& casino, const Call& call) {
  Room room(casino, call.fields.Integer());
  if (!casino.Listens(room.Channel())) room.Leave();
  return {};
}

// Who is in a room is shown to all who come: they would be kept out by a damaged record of his.
void DropWhoCannotBeShown(Casino& casino, const std::string& zone) {
  for (const PlayerId player : Room(casino, std::stoll(zone)).Players()) {
    if (casino.Try("he can't stay in his room", [&] { BriefInfo(casino.As(player)); })) continue;
    const Json room = casino.Shared("rooms/" + zone), places = room["places"];
    places.RemoveElement(FindBy(places, "player", std::to_string(player)));
    casino.Shared("conversations/" + room["conversation"].Text())["members"].RemoveElement(player);
  }
}

// No line has outlived the last run.
void OpenRooms(Casino& casino, const Occasion&) {
  SeatFirstGuests(casino);
  for (const std::string& zone : casino.SharedNames("rooms/")) {
    DropWhoCannotBeShown(casino, zone);
    for (Json place : casino.Shared("rooms/" + zone)["places"]) {
      const PlayerId player = place["player"].Integer();
      if (!IsOfTheHouse(casino, player))
        casino.As(player).After(longestAbsence, "room/absence", std::stoll(zone));
    }
  }
}

}  // namespace

void AddRooms(Features& features) {
  features.Add("GET */rooms", GetRooms);
  features.Add("PUT game_sessions/*/perform move", Walk);
  features.Add("PUT game_sessions/*/perform take_seat", SitDown);
  features.Add("PUT game_sessions/*/perform choose_group", ChooseGroup);
  features.Add("PUT game_sessions/*/perform leave_seat", GetUp);
  features.Add("PUT game_sessions/*/perform invite", Invite);
  features.Add("subscribe RoomChannel", Admit);
  features.Add("unsubscribe RoomChannel", NoteAbsence);
  features.Add("timer room/absence", EndAbsence);
  features.Add("timer room/guests", [](Casino& casino, const Call& call) {
    LetGuestsAct(casino, call.fields.Integer());
    return Json();
  });
  features.On(Moment::start, OpenRooms);
  features.On(Moment::entered, ComeIn);
  features.On(Moment::synced, ShowRoom);
  features.On(Moment::left, GoOut);
}

}  // namespace tidewheel::server
