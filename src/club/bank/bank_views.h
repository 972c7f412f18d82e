#pragma once

#include "club/bank/club_bank_manager.h"
#include "club/my_club_manager.h"
#include "club/widgets/rows.h"
#include "shell/dialogs/dialog_window.h"
#include "shell/resources/game_object_entrance.h"

namespace tidewheel::club {

// What the bank holds.
class ClubBankView : public Component {
 private:
  void Created() override;

  Ref<ClubAmountsView> balances;
  Ref<Button> withdraw;  // open to those who have a limit; may be missing
  Injected<ClubBankManager> _bank;
  Injected<MyClubManager> _club;

  BOOST_DESCRIBE_CLASS(ClubBankView, (Component), (), (), (balances, withdraw, _bank, _club))
};

// What all members have, and what they may take. Either may be missing.
class ClubMemberTotalsView : public Component {
 private:
  void Created() override;
  void LateUpdate() override;

  Ref<account::CurrencyRepresentView> allAssets, allQuota;
  Ref<Object> leadersOnly;  // may be missing
  Injected<MyClubManager> _club;
  bool _isDue = true;

  BOOST_DESCRIBE_CLASS(ClubMemberTotalsView, (Component), (), (), (allAssets, allQuota, leadersOnly, _club))
};

// The player's own way to the bank's money. It counts down his wait, and says why when he can't take any.
class MyClubBankWithdrawView : public shell::GameObjectEntrance {
 private:
  void Created() override;
  void Open() override;

  Ref<Image> image;
  Ref<Text> statusText;
  Sprite canWithdrawSprite, canNotWithdrawSprite;
  Injected<MyClubManager> _club;
  Injected<shell::DialogWindow::Factory> _dialogs;

  BOOST_DESCRIBE_CLASS(MyClubBankWithdrawView, (shell::GameObjectEntrance), (), (),
                       (image, statusText, canWithdrawSprite, canNotWithdrawSprite, _club, _dialogs))
};

}  // namespace tidewheel::club
