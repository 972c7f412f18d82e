/*
 * Copies one club record into the parts that the template has. Each of them is written on each
 * call, so a row that is used again for another club keeps nothing of the last one.
 */
#include "club/widgets/club_description_view.h"

#include "core/text/number_text.h"

namespace tidewheel::club {

void ClubDescriptionView::Set(const ClubDescription& club) {
  auto write = [](const Ref<Text>& label, const std::string& text) {
    if (label) label->SetText(text);
  };
  write(clubName, club.Name);
  write(announcement, club.Announcement);
  write(clubLevel, std::to_string(club.Level));
  // 12 members with room for 50 read 12/50.
  write(members, fmt::format("{}/{}", club.MemberCount, club.MaxMember));
  write(coLeaders, fmt::format("{}/{}", club.CoLeaderCount, club.MaxCoLeader));
  write(joinLevel, std::to_string(club.JoinLevel));
  write(guard, std::to_string(club.Guard));
  write(accessibility, TextOf(club.JoinType));
  write(points, core::ToShortNumber(static_cast<double>(club.ClubScore)));
  if (clubCrest) clubCrest->Set(club.Crest);
  if (division) division->Set(club.Division);
  if (bank) bank->Set({club.BankCoffers, club.BankChips, club.BankCoins});
  if (pending) pending->SetActive(club.IsPending());
  if (notPending) notPending->SetActive(!club.IsPending());
}

}  // namespace tidewheel::club
