/*
 * Asks for the club of the profile's user and shows one of three objects: busy while waiting, then
 * the club's entrance or the button to ask again. A new user or a repeated query cancels the one
 * still running, so that a late answer can't replace the newer state.
 */
#include "account/people/user_club_info_widget.h"

namespace tidewheel::account {

void UserClubInfoWidget::SetUser(const UserInfo& user) {
  _userId = user.id;
  Query();
}

void UserClubInfoWidget::Query() {
  _query.Cancel();
  _query = QueryAsync();
}

Task<> UserClubInfoWidget::QueryAsync() {
  ShowOnly(busyIndicator);
  auto club = co_await _clubs->PullClubDescriptionByUserIdAsync(_userId);
  ShowOnly(club ? clubDetailEntrance : requery);
  if (club) clubDetailEntrance->Get<IClubDetailEntrance>()->Set(club->ClubId, club->Crest);
}

void UserClubInfoWidget::ShowOnly(const Ref<Object>& part) {
  for (const Ref<Object>& each : {busyIndicator, clubDetailEntrance, requery}) each->SetActive(each == part);
}

}  // namespace tidewheel::account
