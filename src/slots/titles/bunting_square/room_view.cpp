/*
 * Connects the seats of the scene with the room's state. Each new list of seats is handed to all
 * VotingSeat objects, which pick their own entry by group and index and show its user or the
 * button for sitting down. A click goes the other way, through OnTake to TakeSeat, and the seat
 * changes when a later list says so.
 */
#include "slots/titles/bunting_square/room_view.h"

#include "core/scene/stream_binding.h"

namespace tidewheel::bunting_square {

void VotingSeat::Started() {
  indicator->Clicked().Subscribe([this] { OnTake.Raise(); }).EndWith(*this);
  userProfileEntrance->UuidInfo()
      .Values()
      .Subscribe([this](const std::optional<account::UserInfo>& user) {
        // The figure waits for the user's details, which may come later than the seat's data, and
        // goes when they do.
        role->GetObject().SetActive(user.has_value());
        if (user) role->SetSprite(user->gender == "male" ? maleTex : femaleTex);
      })
      .EndWith(*this);
}

void VotingSeat::Set(const std::optional<SeatData>& data, const VotingRoomDataSource& room) {
  // The whole list comes with every change, so a seat whose entry is the same keeps its profile
  // and subscription.
  if (data == _data) return;
  _data = data;
  const bool isTaken = data && !data->IsAvailable();
  userProfileEntrance->GetObject().SetActive(isTaken);
  isTaken ? userProfileEntrance->SetData(data->user_uuid) : userProfileEntrance->ResetAll();
  // Replaces the subscription for the old data, whose stream would go on judging the seat by its
  // former state.
  _observeCanTaken = core::SubscribeToActive(data ? room.CanTake(*data) : Single(false), *indicator);
}

void VotingRoom::Started() {
  for (const Ref<VotingSeat>& seat : voteSeats) {
    seat->OnTake.Subscribe([this, seat] { _dataSource->TakeSeat(*seat->Data()); }).EndWith(*this);
  }
  _dataSource->Seats()
      .Values()
      .Subscribe([this](const std::vector<SeatData>& seats) {
        for (const Ref<VotingSeat>& seat : voteSeats) {
          seat->Set(FindNamed(seats, [&](const SeatData& each) { return seat->IsFor(each); }), *_dataSource);
        }
      })
      .EndWith(*this);
  core::SubscribeToActive(_dataSource->Group().Values().Map(&std::string::empty), *groupChooser)
      .EndWith(*this);
  core::SubscribeToActive(_dataSource->IsSitting(), *leaveSeat).EndWith(*this);
}

}  // namespace tidewheel::bunting_square
