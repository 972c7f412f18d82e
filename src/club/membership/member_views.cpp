#include "club/membership/member_views.h"

#include "club/bank/bank_windows.h"
#include "core/text/localize_manager.h"

namespace tidewheel::club {

void MyClubMemberListViewItem::SetData(const ClubMember& member) {
  ClubMemberListViewItem::SetData(member);
  withdrawLimit->SetActive(false);
  _limit = _club->KnownMyself().Subscribe([this, member](const ClubMember& me) {
    const bool sees = isOfBank || me.Role > RoleInClub::Member || me.UserId == member.UserId;
    withdrawLimit->SetActive(sees && member.CanWithdraw());
  });
  edit->GetObject().SetActive(isOfBank ? member.Permissions.CanBeEditedBankProperty
                                       : member.Permissions.CanBeEdited());
  _edit = edit->Clicked().Subscribe([this, member] {
    if (isOfBank) return ClubBankSetWithdrawLimitWindow::Open(*_objects, member);
    auto fill = [member](ClubMemberDetailWindow& window) { window.SetClubMember(member); };
    _objects->ShowTaskAsync<ClubMemberDetailWindow>(fill).Forget();
  });
}

void ClubMembersView::Created() {
  ClubMemberListView::Created();
  SetItems(isRanked ? _club->RankedMembers() : _club->Members());
}

void ClubMyselfView::Created() {
  _club->KnownMyself()
      .Subscribe([this](const ClubMember& me) {
        person->Set(me);
        transactionView->SetUserId(me.UserId);
      })
      .EndWith(*this);
}

void ClubMemberDetailWindow::Created() {
  promote->Clicked().Subscribe([this] { return PromoteAsync(_member); }).EndWith(*this);
  demote->Clicked().Subscribe([this] { return DemoteAsync(_member); }).EndWith(*this);
  kick->Clicked().Subscribe([this] { return KickAsync(_member); }).EndWith(*this);
  editWithdrawLimit->Clicked()
      .Subscribe([this] { ClubBankSetWithdrawLimitWindow::Open(*_objects, _member); })
      .EndWith(*this);
  _club->Members().Changes().Subscribe([this] { Show(_member); }).EndWith(*this);
}

void ClubMemberDetailWindow::SetClubMember(const ClubMember& member) {
  Show(member);
  transactionView->SetUserId(member.UserId);
}

// As he is now. One who has left stays in view, and nothing can be done to him.
void ClubMemberDetailWindow::Show(const ClubMember& member) {
  const ClubMember* now = _club->Members().Find(member.UserId);
  _member = now ? *now : member;
  const MemberPermissions may = now ? now->Permissions : MemberPermissions();
  person->Set(_member);
  promote->SetInteractable(may.CanBePromoted);
  demote->SetInteractable(may.CanBeDemoted);
  kick->SetInteractable(may.CanBeKicked);
  editWithdrawLimit->GetObject().SetActive(may.CanBeEditedBankProperty);
}

Task<bool> ClubMemberDetailWindow::ConfirmAsync(const char* title, const char* message, const char* ok) {
  return _dialogs->CreateOkCancelAsync(core::Localized(title), core::Localized(message), core::Localized(ok));
}

Task<> ClubMemberDetailWindow::PromoteAsync(ClubMember member) {
  const char* message =
      member.Role == RoleInClub::CoLeader ? "Club/promote_to_leader" : "Club/promote_to_coleader";
  if (co_await ConfirmAsync("Club/promotion", message, "Club/promote")) _club->PromoteMember(member);
}

Task<> ClubMemberDetailWindow::DemoteAsync(ClubMember member) {
  if (co_await ConfirmAsync("Club/demotion", "Club/demote_to_member", "Club/demote"))
    _club->DemoteMember(member);
}

Task<> ClubMemberDetailWindow::KickAsync(ClubMember member) {
  if (!co_await ConfirmAsync("Club/kick_out", "Club/kick_member", "Club/kick")) co_return;
  if (co_await _club->KickMemberAsync(member)) GetObject().Destroy();
}

}  // namespace tidewheel::club
