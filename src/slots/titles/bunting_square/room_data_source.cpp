#include "slots/titles/bunting_square/room_data_source.h"

#include "engine/stream/combine.h"

namespace tidewheel::bunting_square {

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
  on("take_seat", [this](const SeatChange& change) { OnTakeSeat(change); });
  on("leave_seat", [this](const SeatChange& change) { OnLeaveSeat(change); });
  // At once, and again in its turn: he may have sat down in what still waits.
  queue.Subscribe("leave", {*this, [this](const SeatChange& change) { OnLeave(change); }});
  events.Register("leave", {*this, [this, &queue](const Json& event) {
                              OnLeave(FromJson<SeatChange>(event));
                              queue.Enqueue(event);
                            }});
}

Stream<bool> VotingRoomDataSource::CanTake(const SeatData& seat) const {
  return CombineLatest(_isSitting.Values(), _group.Values())
      .Map([seat](bool isSitting, const std::string& group) {
        return seat.IsAvailable() && !isSitting && group == seat.group;
      });
}

Task<> VotingRoomDataSource::ChooseGroup(std::string group) {
  const bool isDone =
      co_await _session.PerformAsync({.name = "choose_group", .parameters = {{"group", group}}});
  if (isDone) _group.Set(group);
}

void VotingRoomDataSource::TakeSeat(const SeatData& seat) {
  if (!_isSitting.Current() && seat.IsAvailable())
    _session.Perform({.name = "take_seat", .parameters = {{"seat_id", seat.id}}});
}

void VotingRoomDataSource::LeaveSeat() {
  // One who was away for long has no seat any more: the sync that follows shows it, and no word is needed.
  if (_isSitting.Current()) _session.Perform({.name = "leave_seat", .tellsOfRefusal = false});
}

void VotingRoomDataSource::OnSync(const SyncData& data) {
  _group.Set(data.group);
  _isSitting.Set(std::ranges::count(data.seats, _user.UuId(), &SeatData::user_uuid) > 0);
  _seats.Set(data.seats);
}

void VotingRoomDataSource::OnTakeSeat(const SeatChange& change) {
  if (change.user_uuid == _user.UuId()) _isSitting.Set(true);
  SetUser(&SeatData::id, change.seat_id, change.user_uuid);
}

void VotingRoomDataSource::OnLeaveSeat(const SeatChange& change) {
  if (change.user_uuid == _user.UuId()) _isSitting.Set(false);
  SetUser(&SeatData::id, change.seat_id, "");
}

void VotingRoomDataSource::OnLeave(const SeatChange& change) {
  if (change.user_uuid == _user.UuId()) _isSitting.Set(false);
  if (!change.user_uuid.empty()) SetUser(&SeatData::user_uuid, change.user_uuid, "");
}

void VotingRoomDataSource::SetUser(std::string SeatData::*member, const std::string& value,
                                   const std::string& userUuid) {
  std::vector<SeatData> seats = _seats.Current();
  const auto found = std::ranges::find(seats, value, member);
  if (found == seats.end()) return;
  found->user_uuid = userUuid;
  _seats.Set(std::move(seats));
}

}  // namespace tidewheel::bunting_square
