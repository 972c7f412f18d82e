#include "club/membership/join_views.h"

#include "club/club_default_settings.h"
#include "core/text/text_length.h"

namespace tidewheel::club {

void ClubListView::Created() {
  RecyclingListView::Created();
  Tapped()
      .Subscribe([this](const ClubDescription& club) { ClubDetailWindow::Open(*_objects, club.ClubId); })
      .EndWith(*this);
  _manager->Requested()
      .Subscribe([this](int64_t clubId) {
        const ClubDescription* club = _clubs.Find(clubId);
        if (!club) return;
        ClubDescription asked = *club;
        asked.IsApplying = true;
        asked.JoinType = ClubJoinType::Private;  // by now: the list may be older
        _clubs.Update(asked);
      })
      .EndWith(*this);
  Follow(_clubs);
}

void ClubInvitationView::Created() {
  ClubListView::Created();
  _invitations->Invitations().Changes().Subscribe([this] { Show(); }).EndWith(*this);
  Show();
}

void ClubInvitationView::Enabled() {
  ClubListView::Enabled();
  _invitations->MarkSeen();
}

void ClubInvitationView::Show() {
  std::vector<ClubDescription> clubs;
  for (const ClubInvitation& each : _invitations->Invitations().Current()) clubs.push_back(each.Description);
  SetClubs(clubs);
}

void ClubMemberRange::Started() {
  ValuesChanged().Subscribe([this] { ShowValues(); }).EndWith(*this);
  ShowValues();
}

void ClubMemberRange::ShowValues() {
  if (minValueTooltip) minValueTooltip->SetText(std::to_string(GetLower()));
  if (maxValueTooltip) maxValueTooltip->SetText(std::to_string(GetUpper()));
}

void JoinClubAdvancedSearchView::Created() {
  using Settings = ClubDefaultSettings;
  membersRange->SetLimits(Settings::fewestMembers, Settings::mostMembers);
  membersRange->SetValues(Settings::fewestMembers, Settings::mostMembers);
  minLevelToJoin->Options = Settings::ClubMemberLevelLimitOptions();
  minClubLevel->Options = Settings::ClubLevelLimitOptions();
  for (const auto& spinner : {minLevelToJoin, minClubLevel}) spinner->SetValue(spinner->Options.front());
  clubType->SetValue(ClubJoinType::Public);
}

ClubFilter JoinClubAdvancedSearchView::Filter() const {
  return {membersRange->GetLower(), membersRange->GetUpper(), minLevelToJoin->Value(), minClubLevel->Value(),
          clubType->Value()};
}

void JoinClubView::Created() {
  auto on = [this](const auto& event, auto act) { event.Subscribe(act).EndWith(*this); };
  auto searchByName = [this] {
    Search(_service->SearchAsync(std::string(core::TrimWhiteSpace(name->GetText()))));
  };
  on(search->Clicked(), searchByName);
  on(name->Submitted(), searchByName);
  on(advancedSearch->Clicked(),
     [this] { Search(_service->AdvancedSearchAsync(advancedSearchView->Filter())); });
  on(showAdvancedSearch->Clicked(), [this] { ShowAdvancedSearch(true); });
  on(hideAdvancedSearch->Clicked(), [this] { ShowAdvancedSearch(false); });
  on(list->PulledBeyond(), [this](ScrollEnd end) {
    if (end == ScrollEnd::End && core::TrimWhiteSpace(name->GetText()).empty()) UpdateRecommendClubs();
  });
  on(_manager->Requested(), [this](int64_t) {
    if (_asking.IsRunning()) UpdateRecommendClubs();  // that answer may not know of it
  });
  list->SetClubs(_manager->RecommendClubs().Current());
  // Who has left a club has no requests any more.
  on(_club->IsInClub().Values(), [this](bool isIn) {
    if (!isIn) UpdateRecommendClubs();
  });
}

void JoinClubView::ShowAdvancedSearch(bool isShown) {
  advancedSearchView->GetObject().SetActive(isShown);
  showAdvancedSearch->GetObject().SetActive(!isShown);
}

void JoinClubView::UpdateRecommendClubs() {
  name->SetText({});
  _asking.Cancel();
  _asking = RecommendAsync();
}

Task<> JoinClubView::RecommendAsync() {
  if (co_await _service->GetClubsAsync()) list->SetClubs(_manager->RecommendClubs().Current());
}

void JoinClubView::Search(Task<ClubService::Found> found) {
  ShowAdvancedSearch(false);
  _asking.Cancel();
  _asking = ShowAsync(std::move(found));
}

Task<> JoinClubView::ShowAsync(Task<ClubService::Found> found) {
  ClubService::Found clubs = co_await std::move(found);
  if (!clubs) co_return;
  list->SetClubs({});  // what is found is read from the top
  list->SetClubs(*clubs);
}

}  // namespace tidewheel::club
