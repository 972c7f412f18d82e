#pragma once

#include "account/people/user_profile_entrance.h"
#include "slots/legacy/scenery/showing.h"
#include "slots/titles/bunting_square/room_data_source.h"

namespace tidewheel::bunting_square {

// A place on a bench, with whoever sits there.
class VotingSeat : public Component {
 public:
  // The player wants to sit here.
  Event<> OnTake;

  // None until the server has named it, and when it does no longer: then nobody can sit here.
  const std::optional<SeatData>& Data() const { return _data; }
  bool IsFor(const SeatData& data) const { return data.group == group && data.index == index; }
  void Set(const std::optional<SeatData>& data, const VotingRoomDataSource& room);

 private:
  void Started() override;

  std::string group;
  int index = 0;
  Ref<account::UserProfileEntrance> userProfileEntrance;
  Ref<Image> role;            // his figure,
  Sprite maleTex, femaleTex;  // one of these
  Ref<Button> indicator;      // while the player may sit here
  std::optional<SeatData> _data;
  Subscription _observeCanTaken;

  BOOST_DESCRIBE_CLASS(VotingSeat, (Component), (), (),
                       (group, index, userProfileEntrance, role, maleTex, femaleTex, indicator))
};

// All seats, and the choice of a group.
class VotingRoom : public Component {
 public:
  void ChooseGroup(const std::string& group) { _dataSource->ChooseGroup(group).Forget(); }
  void LeaveSeat() { _dataSource->LeaveSeat(); }

 private:
  void Started() override;

  std::vector<Ref<VotingSeat>> voteSeats;
  Ref<Object> groupChooser;  // until the player has a group
  Ref<Object> leaveSeat;     // while he sits
  Injected<VotingRoomDataSource> _dataSource;

  BOOST_DESCRIBE_CLASS(VotingRoom, (Component), (ChooseGroup, LeaveSeat), (),
                       (voteSeats, groupChooser, leaveSeat, _dataSource))
};

}  // namespace tidewheel::bunting_square
