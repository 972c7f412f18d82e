#include "club/widgets/rows.h"

#include "core/scene/scene_objects.h"
#include "core/time/server_time.h"
#include "core/time/time_text.h"
#include "core/utils.h"
#include "engine/lists/recycling_list.h"

namespace tidewheel::club {

void StripedRow::SetIndex(int index) {
  bg->SetColor(index % 2 == 0 ? even : odd);
  if (number) number->SetText(std::to_string(index + 1));
}

void RowStripes::LateUpdate() {
  const auto& list = core::GetNeeded<RecyclingList>(GetObject());
  for (int i = std::max(list.FirstShown(), 0); i <= list.LastShown(); ++i) {
    Object* cell = list.CellAt(i);
    if (auto* row = cell ? cell->Get<StripedRow>() : nullptr) row->SetIndex(i);
  }
}

void ClubPersonView::Set(const ClubMember& member) {
  userProfileEntrance->SetData(member.Avatar, member.Nickname, member.UserId, member.Nationality);
  if (position) position->SetText(TextOf(member.Role));
  if (activity) activity->SetText(TimeSince(member.Activity));
  if (leaderIcon) leaderIcon->SetActive(member.Role == RoleInClub::Leader);
  if (selfBg) selfBg->SetActive(member.UserId == _user->Id());
  if (assets) ShowAsOne(*assets, member.Assets());
  if (withdrawLimit) withdrawLimit->Set(member.WithdrawLimits().FirstFromCoffers());
}

void ShowAsOne(account::CurrencyRepresentView& view, const ClubAmounts& amounts) {
  view.SetCurrency(amounts.coffer, amounts.chip, static_cast<double>(amounts.coin));
}

std::string TimeSince(int64_t time) {
  return core::ToAutoFormatPastTime(core::Difference(core::Utils::ServerTime().Now(), time));
}

}  // namespace tidewheel::club
