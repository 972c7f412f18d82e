#pragma once

#include "club/bank/club_bank_manager.h"
#include "club/my_club_manager.h"
#include "club/widgets/amount_views.h"
#include "engine/controls/button.h"
#include "engine/controls/toggle.h"
#include "engine/inject/injected.h"
#include "shell/resources/game_object_factory.h"

// Each of these asks for one thing, sends it and closes.
namespace tidewheel::club {

class ClubBankDepositWindow : public Component {
 private:
  void Created() override;

  Ref<AmountSlider> coffers, chips, coins;
  Ref<Button> confirm;
  Injected<ClubBankManager> _bank;
  Injected<account::CurrentUserBalance> _balance;

  BOOST_DESCRIBE_CLASS(ClubBankDepositWindow, (Component), (), (),
                       (coffers, chips, coins, confirm, _bank, _balance))
};

// Offers the player what he may take now.
class ClubBankWithdrawWindow : public Component {
 private:
  void Created() override;

  Ref<CurrencyAmountView> amount;
  Ref<Button> confirm;
  Injected<ClubBankManager> _bank;
  Injected<MyClubManager> _club;

  BOOST_DESCRIBE_CLASS(ClubBankWithdrawWindow, (Component), (), (), (amount, confirm, _bank, _club))
};

// A member has a limit in one currency at most: coins go before chips, and those before coffers.
class ClubBankSetWithdrawLimitWindow : public Component {
 public:
  static constexpr const char* prefab = "club/bank/set_limit";
  static void Open(shell::GameObjectFactory& objects, const ClubMember& member);

 private:
  void SetInit(const ClubMember& member);
  void Offer(Toggle& allow, AmountSlider& limit, int64_t most, int64_t current);

  Ref<Toggle> allowWithdrawCoffers, allowWithdrawChips, allowWithdrawCoins;
  Ref<AmountSlider> withdrawCofferLimit, withdrawChipLimit, withdrawCoinLimit;
  Ref<Button> confirm;
  Injected<ClubBankManager> _bank;

  BOOST_DESCRIBE_CLASS(ClubBankSetWithdrawLimitWindow, (Component), (), (),
                       (allowWithdrawCoffers, allowWithdrawChips, allowWithdrawCoins, withdrawCofferLimit,
                        withdrawChipLimit, withdrawCoinLimit, confirm, _bank))
};

}  // namespace tidewheel::club
