/*
 * Arranges the reels in up to four groups and spins those that wilds don't hold. The reels are one
 * flat list, group after group, so i % columns is the column within a group. The session's record
 * decides the wanted board, and GroupLayout acts only when it differs from the present one.
 */
#include "slots/titles/thousand_kites/zedurezev_slots.h"

#include "slots/legacy/record.h"

namespace tidewheel::thousand_kites {

void ZedurezevSlots::Spin() {
  BeforeSpin();
  for (int i = 0; i < _board.Current().groups * columns; ++i) {
    if (!IsWild(i % columns)) reels.at(i)->Spin();
  }
}

legacy::StopPlan ZedurezevSlots::PlanStops() const {
  legacy::StopPlan plan;
  for (int i = 0; i < std::ssize(reels); ++i) {
    // The time depends on the column alone, so all groups stop in step. Only the first is heard,
    // or the same sound would play several times at once.
    const bool isHeard = i < columns;
    plan.stops.push_back({.seconds = i % columns * stoppingInterval, .sound = isHeard ? "reel_stop" : ""});
  }
  return plan;
}

void ZedurezevSlots::RenderInitial(const slots::Layout& layout) {
  Slots::RenderInitial(layout);
  // Kept for GroupLayout, which refills reels from it, so it must be ready before the call below.
  // Reels that the layout lacks get an empty column.
  _entered = layout;
  _entered.resize(reels.size());
  for (std::vector<std::string>& column : _entered) {
    // A wild from the entry layout must not come back when its column is refilled as a normal one.
    if (wild.IsIn(column)) column.clear();
  }
  GroupLayout();
}

ZedurezevSlots::Board ZedurezevSlots::WantedBoard() const {
  if (_record->GetInteger("freespins") == 0) return {1, 0};
  const int envelopes = _record->GetInteger("red_envelopes");
  if (envelopes < 9) return {2, 0};
  if (envelopes < 14) return {3, 1};
  // Four groups start at 14 envelopes with two wild columns, and from 30 on there are three.
  return {4, envelopes < 30 ? 2 : 3};
}

bool ZedurezevSlots::GroupLayout() {
  const Board board = WantedBoard();
  if (board == _board.Current()) return false;
  // Taken once, before the group is first moved: no wanted board has 0 groups, so this holds only
  // for the first.
  if (_board.Current().groups == 0) _place = ReelGroups.at(0)->LocalPosition();
  StopWinRendering();
  _board.Set(board);

  const bool isAlone = board.groups == 1;
  const float scale = isAlone ? 1 : groupScale;
  ReelGroups[0]->SetLocalPosition(isAlone ? Vector3() : _place);
  for (int group = 0; group < std::ssize(ReelGroups); ++group) {
    ReelGroups[group]->SetLocalScale({scale, scale, 1});
    ReelGroups[group]->SetActive(group < board.groups);
  }
  mainReelsBG->SetSprite(ReelBGs.at(isAlone ? 0 : 1));
  for (int i = 0; i < board.groups * columns; ++i) {
    // The first columns of each group keep the symbols they have.
    if (i % columns < fixedColumns) continue;
    legacy::Reel& reel = *reels.at(i);
    reel.Reset(IsWild(i % columns) ? std::vector(reel.VisibleRows(), wild.names.at(0)) : _entered[i]);
  }
  return true;
}

}  // namespace tidewheel::thousand_kites
