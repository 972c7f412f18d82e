#include "club/bank/bank_windows.h"

namespace tidewheel::club {

void ClubBankDepositWindow::Created() {
  const ClubAmounts& units = _bank->DepositUnits();
  coffers->SetRange(units.coffer, _balance->Box().Current());
  chips->SetRange(units.chip, _balance->Chip().Current());
  coins->SetRange(units.coin, _balance->Coin().Current());
  confirm->Clicked()
      .Take(1)
      .Subscribe([this] {
        _bank->Deposit({coffers->Amount(), chips->Amount(), coins->Amount()});
        GetObject().Destroy();
      })
      .EndWith(*this);
}

void ClubBankWithdrawWindow::Created() {
  const ClubAmount withdrawal = _bank->WithdrawalFor(_club->Myself().Current().value_or(ClubMember()));
  amount->Set(withdrawal);
  confirm->SetInteractable(withdrawal.amount != 0);
  confirm->Clicked()
      .Take(1)
      .Subscribe([this, withdrawal] {
        _bank->Withdraw(withdrawal);
        GetObject().Destroy();
      })
      .EndWith(*this);
}

void ClubBankSetWithdrawLimitWindow::Open(shell::GameObjectFactory& objects, const ClubMember& member) {
  auto fill = [member](ClubBankSetWithdrawLimitWindow& window) { window.SetInit(member); };
  objects.ShowTaskAsync<ClubBankSetWithdrawLimitWindow>(fill).Forget();
}

void ClubBankSetWithdrawLimitWindow::SetInit(const ClubMember& member) {
  const ClubAmounts& most = _bank->WithdrawLimits();
  Offer(*allowWithdrawCoffers, *withdrawCofferLimit, most.coffer, member.WithdrawCofferLimit);
  Offer(*allowWithdrawChips, *withdrawChipLimit, most.chip, member.WithdrawChipLimit);
  Offer(*allowWithdrawCoins, *withdrawCoinLimit, most.coin, member.WithdrawCoinLimit);
  confirm->Clicked()
      .Subscribe(*this,
                 [this, memberId = member.Id] {
                   const ClubAmounts limits{withdrawCofferLimit->Amount(), withdrawChipLimit->Amount(),
                                            withdrawCoinLimit->Amount()};
                   _bank->AuthorizeWithdraw(memberId, limits.FirstFromCoins());
                   GetObject().Destroy();
                 })
      .EndWith(*this);
}

void ClubBankSetWithdrawLimitWindow::Offer(Toggle& allow, AmountSlider& limit, int64_t most,
                                           int64_t current) {
  allow.SetStatus(current != 0);
  limit.SetInteractable(current != 0);
  limit.SetRange(1, most);
  limit.SetAmount(current);
  allow.ValueChanged()
      .Subscribe(limit,
                 [&limit](bool isOn) {
                   limit.SetInteractable(isOn);
                   limit.SetAmount(0);
                 })
      .EndWith(limit);
}

}  // namespace tidewheel::club
