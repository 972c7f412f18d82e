/*
 * Fills a person's row from a member record. The helpers below it word a past time and hand a
 * club's three amounts to a single view.
 */
#include "club/widgets/rows.h"

#include "core/time/server_time.h"
#include "core/time/time_text.h"
#include "core/utils.h"

namespace tidewheel::club {

void ClubPersonView::Set(const ClubMember& member) {
  userProfileEntrance->SetData(member.Avatar, member.Nickname, member.UserId, member.Nationality);
  if (position) position->SetText(TextOf(member.Role));
  // Worked out once, when the row is set: unlike a label of ShowAge, it doesn't move on by itself.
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
