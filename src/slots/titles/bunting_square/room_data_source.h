#pragma once

#include <algorithm>
#include <optional>

#include "account/current_user_info.h"
#include "net/events/event_handle_method_map.h"
#include "net/events/event_queue.h"
#include "net/events/newest.h"
#include "net/session/game_sync_service.h"
#include "slots/room/neighbours.h"

namespace tidewheel::bunting_square {

struct SeatData {
  std::string id, group;
  int index = 0;          // within its group
  std::string user_uuid;  // empty while it is free

  bool IsAvailable() const { return user_uuid.empty(); }
  friend bool operator==(const SeatData&, const SeatData&) = default;
};
BOOST_DESCRIBE_STRUCT(SeatData, (), (id, group, index, user_uuid))

// What happens in the room is handled in one order, however long a bonus takes, so it goes through the
// queue.
void HandleInTurn(const std::string& type, net::EventHandleMethodMap& events, net::EventQueue& queue,
                  net::EventHandler handler);

// What the server has named for a place in the scene: the first for which the condition holds, if any.
template <class T, class P>
std::optional<T> FindNamed(const std::vector<T>& named, P condition) {
  const auto found = std::ranges::find_if(named, condition);
  return found == named.end() ? std::nullopt : std::optional(*found);
}

// Who sits where, and for which group the player is. Only the server's events change that, and its agreement
// to the group that he has asked for.
class VotingRoomDataSource : public Scoped, public slots::ISittingStatus {
 public:
  VotingRoomDataSource(net::EventHandleMethodMap& events, net::GameSyncService& session,
                       account::CurrentUserInfo& user, net::EventQueue& queue);

  // Those that the server has named.
  const ReadOnlyProperty<std::vector<SeatData>>& Seats() const { return _seats; }
  // Empty until he has chosen one.
  const ReadOnlyProperty<std::string>& Group() const { return _group; }
  Stream<bool> IsSitting() const override { return _isSitting.Values(); }
  // While he stands, for a free seat of his group.
  Stream<bool> CanTake(const SeatData& seat) const;

  Task<> ChooseGroup(std::string group);
  void TakeSeat(const SeatData& seat);
  void LeaveSeat();

  struct SyncData {
    std::string group;
    std::vector<SeatData> seats;
  };
  struct SeatChange {
    std::string user_uuid, seat_id;
  };

 private:
  void OnSync(const SyncData& data);
  // He sits there and nowhere else; without an id, nowhere. Others may sit where he did.
  void Seat(const std::string& userUuid, const std::string& seatId);

  net::GameSyncService& _session;
  account::CurrentUserInfo& _user;
  Property<std::vector<SeatData>> _seats;
  Property<std::string> _group;
  net::Newest _groupTold;
  Property<bool> _isSitting;
};
BOOST_DESCRIBE_STRUCT(VotingRoomDataSource::SyncData, (), (group, seats))
BOOST_DESCRIBE_STRUCT(VotingRoomDataSource::SeatChange, (), (user_uuid, seat_id))

}  // namespace tidewheel::bunting_square
