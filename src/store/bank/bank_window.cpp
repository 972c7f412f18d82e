/*
 * Leads a player through one visit to the bank. Started shows the balances, wires the buttons,
 * checks whether he can withdraw at all, and attends the service, which calls PlayAsync when there
 * is an answer. PlayAsync awaits the door and then the picks before it has the boxes tapped. Who
 * can't withdraw gets a delayed refusal instead, held in _turningAway so that a newer check or the
 * play can stop it.
 */
#include "store/bank/bank_window.h"

#include "core/scene/running_number.h"
#include "core/text/localize_manager.h"
#include "core/text/number_text.h"
#include "engine/task/waits.h"

namespace tidewheel::store {

void BankWindowV1::Started() {
  boxText->SetText(core::ToThousandFormatString(_balance->Box().Current()));
  coinText->SetText(core::ToThousandFormatString(_balance->Coin().Current()));
  gemText->SetText(core::ToThousandFormatString(_balance->Gem().Current()));
  drawButton->Clicked().Subscribe([this] { Draw(); }).EndWith(*this);
  // Skipping the entrance checks again with half a second in place of enterBankDuration, so the
  // refusal doesn't wait out an animation that has been rushed.
  skipEntering->Skipped.Subscribe([this] { CheckAvailability(0.5); }).EndWith(*this);

  enterBankAnimator->SetTrigger("normal");
  CheckAvailability(enterBankDuration);
  _service->Attend(boxes->Count(), [this](bool canBePlayed) { return PlayAsync(canBePlayed); })
      .EndWith(*this);
  _service->RequestWithdrawRecords();
}

void BankWindowV1::CheckAvailability(double delay) {
  const bool hasBox = _balance->Box().Current() >= 1;
  const bool isAble = hasBox && !_balance->IsTooManyCoinToWithdrawBox();
  // The spinner goes no higher than the boxes he has: with 2 its maximum is 2, with 50 it is
  // maxDrawValue, 3 by default.
  spinner->SetMax(static_cast<int>(std::clamp<int64_t>(_balance->Box().Current(), 0, maxDrawValue)));
  inputPanel->SetActive(isAble);
  unableHint->GetObject().SetActive(!isAble);
  // Cancelled before the return as well, so a refusal from an earlier check can't arrive once he
  // is able, and two never run at once.
  _turningAway.Cancel();
  if (isAble) return;
  unableHint->SetText(core::Localized(hasBox ? "Widgets/coin_sufficient" : "Widgets/box_out_of"));
  _turningAway = TurnAwayAsync(delay);
}

Task<> BankWindowV1::TurnAwayAsync(double delay) {
  co_await Seconds(delay);
  openDoorAnimator->SetTrigger("unable");  // which brings another way out
  closeButton->GetObject().SetActive(false);
  skipEntering->GetObject().SetActive(false);
  auto roll = [this](const std::string& text) {
    // An empty record must not bring up the marquee.
    if (text.empty()) return;
    records->GetObject().SetActive(true);
    records->Render(text);
  };
  _service->WithdrawRecords().Values().Subscribe(roll).EndWith(*this);
}

void BankWindowV1::Draw() {
  const int amount = spinner->Value().Current();
  if (amount == 0) return _dialogs->CreateOk(core::Localized("Widgets/input_hint"));
  _service->WithdrawBox(amount);
}

// The first call that can be played sets the flag before any waiting; a refusal, or a later call,
// destroys the window.
Task<> BankWindowV1::PlayAsync(bool canBePlayed) {
  // Its boxes open only once.
  if (!canBePlayed || std::exchange(_hasPlayed, true)) {
    GetObject().Destroy();
    co_return;
  }
  _turningAway.Cancel();
  co_await OpenDoorAsync();
  co_await PickAsync();
  boxes->AutoTap([this] { return _service->GetOneBox(); });
  _service->RenderEnd();
  backToLobbyButton->GetObject().SetActive(true);
}

Task<> BankWindowV1::OpenDoorAsync() {
  for (Object* each : {inputPanel.Get(), &closeButton->GetObject(), &skipEntering->GetObject()})
    each->SetActive(false);
  enterBankAnimator->SetOn(false);
  openDoorAnimator->SetTrigger("enter");
  skipDoor->GetObject().SetActive(true);
  // The wait is a tween with the skip button's tag, so that Skip can complete it early. Plain
  // Seconds would carry no tag.
  co_await MakeSequence().Wait(waitDurationOpenDoor).SetTag(skipDoor->Tag());
  skipDoor->GetObject().SetActive(false);
  openDoorAnimator->GetObject().Parent()->SetActive(false);
  withdrawGamePanel->SetActive(true);
}

Task<> BankWindowV1::PickAsync() {
  picksLeftText->SetText(std::to_string(_service->PicksLeft()));
  // The service keeps the count, so it is asked anew for each round and nothing is counted down
  // here.
  while (_service->PicksLeft() > 0) {
    Ref<Box> box = co_await boxes->PickAsync();
    co_await box->RenderOpen(_service->GetOneBox(), true);
    const net::BalanceData account = _service->Account();
    core::TwThousandNumber(coinText, account.coin, 1);
    core::TwThousandNumber(gemText, account.gem, 1);
    core::TwThousandNumber(boxText, account.box, 1);
    picksLeftText->SetText(std::to_string(_service->PicksLeft()));
    co_await Seconds(1);
  }
}

}  // namespace tidewheel::store
