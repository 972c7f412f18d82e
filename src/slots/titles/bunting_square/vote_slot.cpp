/*
 * Shows one cell of a voting grid and takes the votes dropped on it. Set keeps the latest data,
 * and from that follow the voter's profile, the bet and whether the cell is free. A drop raises
 * OnVote only while it is. The selected mask and its effect are a state of their own, which Set
 * leaves alone.
 */
#include "slots/titles/bunting_square/vote_slot.h"

#include "core/text/number_text.h"
#include "engine/task/waits.h"
#include "slots/titles/common/panels/put_back.h"

namespace tidewheel::bunting_square {

void VoteSlot::Set(const std::optional<VoteSlotData>& data, bool isMine) {
  if (data == _data) return;
  _data = data;
  // The indicator may be lit by a vote held over the cell at the moment when somebody else takes
  // it.
  if (!IsFree()) legacy::SetActive(dropIndicator, false);
  const bool isTaken = data && !data->IsAvailable();
  content->SetActive(isTaken);
  legacy::SetActive(mine, isTaken && isMine);
  if (!isTaken) return userProfileEntrance->ResetAll();
  userProfileEntrance->SetData(data->user_uuid);
  bet->SetText(data->bet < 1 ? "" : core::ToShortNumber(static_cast<double>(data->bet)));
}

void VoteSlot::SetUnSelected() {
  _selected = false;
  legacy::SetActive(selectedMask, false);
}

Task<> VoteSlot::ShowSelected() {
  if (_selected) co_return;
  // Set before the wait, so that a second call during the effect returns at once.
  _selected = true;
  co_await ShowSelectEffect(1);
  legacy::SetActive(selectedMask, true);
}

Task<> VoteSlot::ShowSelectEffect(double seconds) {
  const slots::PutBack after(*this, [this] { legacy::SetActive(selectedEffect, false); });
  legacy::SetActive(selectedEffect, true);
  co_await Seconds(seconds);
}

bool VoteSlot::CanReceiveDrop(const VoteData&) {
  legacy::SetActive(dropIndicator, IsFree());
  return IsFree();
}

void VoteSlot::Drop(const VoteData& vote) {
  legacy::SetActive(dropIndicator, false);
  if (IsFree()) OnVote.Raise(vote);  // somebody else may have taken it while the vote was held over it
}

void VoteSlot::DropCanceled(const VoteData&) {
  legacy::SetActive(dropIndicator, false);
  LogInfo("VoteSlot", "Drop canceled");
}

}  // namespace tidewheel::bunting_square
