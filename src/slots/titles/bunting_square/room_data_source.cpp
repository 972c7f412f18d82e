/*
 * Keeps the seats, the player's group and whether he sits, as the server tells them. Requests go
 * out through the session and, but for the group, change nothing here; the events that follow do.
 * Those events pass through the queue that the voting game uses too, so they keep their order
 * behind a running bonus. OnSync replaces the whole state, while Seat works one person's change
 * into the current list.
 */
#include "slots/titles/bunting_square/room_data_source.h"

#include "engine/stream/combine.h"

namespace tidewheel::bunting_square {

// What is registered merely stores the raw event; the handler gets it from the queue by its type.
// Subscribing comes first, so that an event finds its handler from the start.
void HandleInTurn(const std::string& type, net::EventHandleMethodMap& events, net::EventQueue& queue,
                  net::EventHandler handler) {
  queue.Subscribe(type, std::move(handler));
  events.Register(type, {queue, [&queue](const Json& event) { queue.Enqueue(event); }});
}

VotingRoomDataSource::VotingRoomDataSource(net::EventHandleMethodMap& events, net::GameSyncService& session,
                                           account::CurrentUserInfo& user, net::EventQueue& queue)
    : _session(session), _user(user) {
  auto on = [&](const char* type, auto handle) { HandleInTurn(type, events, queue, {*this, handle}); };
  on("sync_voting_room", [this](const SyncData& data) { OnSync(data); });
  on("take_seat", [this](const SeatChange& change) { Seat(change.user_uuid, change.seat_id); });
  on("leave_seat", [this](const SeatChange& change) { Seat(change.user_uuid, ""); });
  // At once, and again in its turn: he may have sat down in what still waits.
  queue.Subscribe("leave", {*this, [this](const SeatChange& change) { Seat(change.user_uuid, ""); }});
  // If he sits in one seat and a move to another still waits, the first call frees the old seat
  // now, the waiting event puts him in the new one, and the queued leave frees that.
  events.Register("leave", {*this, [this, &queue](const Json& event) {
                              Seat(FromJson<SeatChange>(event).user_uuid, "");
                              queue.Enqueue(event);
                            }});
}

Stream<bool> VotingRoomDataSource::CanTake(const SeatData& seat) const {
  // The seat is captured as it is now, so this stream follows the player's state but not the
  // seat's. Whoever uses it has to ask again when the seat changes, as VotingSeat::Set does.
  return CombineLatest(_isSitting.Values(), _group.Values())
      .Map([seat](bool isSitting, const std::string& group) {
        return seat.IsAvailable() && !isSitting && group == seat.group;
      });
}

Task<> VotingRoomDataSource::ChooseGroup(std::string group) {
  const bool isDone = co_await _session.PerformAsync(
      {.name = "choose_group", .parameters = {{"group", group}}, .isBusy = true});
  // A refused request leaves the group as it was. OnSync asks the same _groupTold before it sets
  // the group, so an answer and a sync are weighed against each other.
  if (isDone && _groupTold.Take()) _group.Set(group);
}

void VotingRoomDataSource::TakeSeat(const SeatData& seat) {
  if (!_isSitting.Current() && seat.IsAvailable())
    _session.Perform({.name = "take_seat", .parameters = {{"seat_id", seat.id}}, .isBusy = true});
}

void VotingRoomDataSource::LeaveSeat() {
  // One who was away for long has no seat any more: the sync that follows shows it, and no word is needed.
  if (_isSitting.Current()) _session.Perform({.name = "leave_seat", .isBusy = true, .tellsOfRefusal = false});
}

void VotingRoomDataSource::OnSync(const SyncData& data) {
  if (_groupTold.Take()) _group.Set(data.group);  // he may have chosen one while this had to wait
  // Set before the seats, here and in Seat, so that whoever reacts to the new list finds it
  // already right.
  _isSitting.Set(std::ranges::count(data.seats, _user.UuId(), &SeatData::user_uuid) > 0);
  _seats.Set(data.seats);
}

void VotingRoomDataSource::Seat(const std::string& userUuid, const std::string& seatId) {
  // An event without a user would otherwise empty the seat that it names.
  if (userUuid.empty()) return;
  if (userUuid == _user.UuId()) _isSitting.Set(!seatId.empty());
  // Works on a copy and sets it once, so observers don't see a move half done. If A sits in s1 and
  // B in s2, moving A to s2 clears s1 and overwrites B in the same pass.
  std::vector<SeatData> seats = _seats.Current();
  for (SeatData& seat : seats) {
    if (seat.id == seatId) {
      seat.user_uuid = userUuid;
    } else if (seat.user_uuid == userUuid) {
      seat.user_uuid.clear();
    }
  }
  _seats.Set(std::move(seats));
}

}  // namespace tidewheel::bunting_square
