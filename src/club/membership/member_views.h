#pragma once

#include "club/bank/member_transaction_view.h"
#include "club/my_club_manager.h"
#include "shell/dialogs/dialog_window.h"
#include "shell/resources/game_object_factory.h"

// The members of a club in lists, and one by one.
namespace tidewheel::club {

// A member of any club.
class ClubMemberListViewItem : public ListCell<ClubMember> {
 public:
  void SetData(const ClubMember& member) override { person->Set(member); }

 private:
  Ref<ClubPersonView> person;

  BOOST_DESCRIBE_CLASS(ClubMemberListViewItem, (ListCell<ClubMember>), (), (), (person))
};

class ClubMemberListView : public RecyclingListView<ClubMember> {
  BOOST_DESCRIBE_CLASS(ClubMemberListView, (RecyclingListView<ClubMember>), (), (), ())
};

// One of the player's own club. A plain member sees no limit but his.
class MyClubMemberListViewItem : public ClubMemberListViewItem {
 public:
  void SetData(const ClubMember& member) override;

 private:
  Ref<Object> withdrawLimit;
  Ref<Button> edit;
  bool isOfBank = false;  // all see the limits there, and the button leads to nothing else
  Injected<MyClubManager> _club;
  Injected<shell::GameObjectFactory> _objects;
  Subscription _edit, _limit;

  BOOST_DESCRIBE_CLASS(MyClubMemberListViewItem, (ClubMemberListViewItem), (), (),
                       (withdrawLimit, edit, isOfBank, _club, _objects))
};

class ClubMembersView : public ClubMemberListView {
 private:
  void Created() override;

  bool isRanked = true;
  Injected<MyClubManager> _club;

  BOOST_DESCRIBE_CLASS(ClubMembersView, (ClubMemberListView), (), (), (isRanked, _club))
};

// The player as a member, and his dealings with the bank.
class ClubMyselfView : public Component {
 private:
  void Created() override;

  Ref<ClubPersonView> person;
  Ref<ClubBankMemberTransactionView> transactionView;
  Injected<MyClubManager> _club;

  BOOST_DESCRIBE_CLASS(ClubMyselfView, (Component), (), (), (person, transactionView, _club))
};

// Where a member is promoted, demoted, removed and given his limit, as far as the player may.
class ClubMemberDetailWindow : public Component {
 public:
  static constexpr const char* prefab = "club/members/detail";

  // It follows him from then on.
  void SetClubMember(const ClubMember& member);

 private:
  void Created() override;
  void Show(const ClubMember& member);
  Task<bool> ConfirmAsync(const char* title, const char* message, const char* ok);
  Task<> PromoteAsync(ClubMember member);
  Task<> DemoteAsync(ClubMember member);
  Task<> KickAsync(ClubMember member);

  Ref<ClubPersonView> person;
  Ref<ClubBankMemberTransactionView> transactionView;
  Ref<Button> promote, demote, kick, editWithdrawLimit;
  Injected<MyClubManager> _club;
  Injected<shell::GameObjectFactory> _objects;
  Injected<shell::DialogWindow::Factory> _dialogs;
  ClubMember _member;

  BOOST_DESCRIBE_CLASS(ClubMemberDetailWindow, (Component), (), (),
                       (person, transactionView, promote, demote, kick, editWithdrawLimit, _club, _objects,
                        _dialogs))
};

}  // namespace tidewheel::club
