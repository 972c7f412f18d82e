#include "club/membership/club_detail_window.h"

#include "core/text/localize_manager.h"

namespace tidewheel::club {

void ClubDetailWindow::Open(shell::GameObjectFactory& objects, int64_t clubId) {
  auto fill = [clubId](ClubDetailWindow& window) { window.SetClubId(clubId); };
  objects.ShowOnlyTaskAsync<ClubDetailWindow>(fill).Forget();
}

void ClubDetailWindow::Created() {
  join->Clicked()
      .Subscribe([this] {
        if (_joinType && !_joining.IsRunning()) _joining = JoinAsync();
      })
      .EndWith(*this);
}

// What is still under way for another club no longer concerns this window.
void ClubDetailWindow::SetClubId(int64_t clubId) {
  if (std::exchange(_clubId, clubId) == clubId && _joinType) return;
  _joining.Cancel();
  _joinType.reset();
  description->GetObject().SetActive(false);
  join->GetObject().SetActive(false);
  members->Clear();
  status->ShowCount(0);
  status->Follow(_infos[clubId], [this](const ClubInfo& club) { Show(club); });
}

void ClubDetailWindow::Show(const ClubInfo& club) {
  _joinType = club.Description.JoinType;
  description->GetObject().SetActive(true);
  description->Set(club.Description);
  std::vector<ClubMember> ranked = club.Members;
  std::ranges::stable_sort(ranked, RanksHigher);
  members->SetItems(ranked);
  status->ShowCount(static_cast<int>(ranked.size()));
  join->GetObject().SetActive(!_club->IsInClub().Current());
  const bool isAsked = club.Description.IsPending() && !_invitations->IsInvitedBy(_clubId);
  join->SetInteractable(!isAsked);
  joinLabel->SetText(core::Localized(isAsked                              ? "Club/pending"
                                     : _joinType == ClubJoinType::Private ? "Club/apply"
                                                                          : "Club/join_club"));
}

Task<> ClubDetailWindow::JoinAsync() {
  if (_joinType == ClubJoinType::Public || _invitations->IsInvitedBy(_clubId)) {
    if (!co_await _club->JoinAsync(_clubId)) co_return;
  } else {
    if (!co_await _service->SendJoinRequestAsync(_clubId)) co_return;
    _dialogs->CreateOk(core::Localized("Club/apply"), core::Localized("Club/join_request_sent"), {});
    _clubs->NoteRequest(_clubId);
  }
  GetObject().Destroy();
}

void ClubDetailEntrance::Created() {
  if (!entrance) return;
  entrance->Clicked()
      .Subscribe([this] {
        if (_clubId != 0) ClubDetailWindow::Open(*_objects, _clubId);
      })
      .EndWith(*this);
}

void ClubDetailEntrance::Set(int64_t clubId, const std::optional<ClubCrest>& clubCrest,
                             const std::string& clubName, const std::string& clubAnnouncement) {
  _clubId = clubId;
  if (crest) crest->Set(clubId != 0 ? clubCrest : std::nullopt);
  if (name) name->SetText(clubName);
  if (announcement) announcement->SetText(clubAnnouncement);
}

void ClubDetailEntrance::Set(int64_t clubId, const Json& clubCrest) {
  Set(clubId, FromJson<std::optional<ClubCrest>>(clubCrest),
      core::Localized(clubId != 0 ? "Club/show_club" : "Club/no_club"));
}

}  // namespace tidewheel::club
