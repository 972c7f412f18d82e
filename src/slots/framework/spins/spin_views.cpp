/*
 * Ties the buttons and texts around a spin to the state of the game. The views subscribe when they
 * are created or started, show what the streams bring, and hand clicks to the managers, whose
 * changes come back through the same streams; the subscriptions end with their view. Only the
 * total win is set by a direct call. A long press on the spin button opens the panel for auto
 * spins, which closes when a number is chosen or the button is clicked again.
 */
#include "slots/framework/spins/spin_views.h"

#include <fmt/core.h>

#include "core/scene/sequences.h"
#include "core/text/localize_manager.h"
#include "core/text/number_text.h"
#include "engine/task/waits.h"

namespace tidewheel::slots {
namespace {

using core::Localized;

constexpr double longPress = 1;        // seconds
constexpr int tooManyFreeSpins = 200;  // to be counted for the player

}  // namespace

void SpinView::Started() {
  _gameManager->IsBetting()
      .Values()
      .Subscribe([this](bool isBetting) {
        spin->GetObject().SetActive(!isBetting);
        stop->GetObject().SetActive(isBetting);
      })
      .EndWith(*this);
  _gameManager->CanSpinObservable()
      .Subscribe([this](bool can) { spin->SetInteractable(can); })
      .EndWith(*this);

  // Each press starts a wait, and its release cancels it: let go after half a second, and the
  // panel stays shut.
  spin->Pressed().Subscribe([this] { _press = WaitForLongPress(); }).EndWith(*this);
  spin->Released().Subscribe([this] { _press.Cancel(); }).EndWith(*this);
  spin->Clicked().Subscribe([this] { OnClickSpin(); }).EndWith(*this);
  stop->Clicked().Subscribe([this] { _gameManager->SpeedUpCurrentStep(); }).EndWith(*this);
}

Task<> SpinView::WaitForLongPress() {
  // Cleared at each press, not at the click, so that a long press still counts as one when its
  // click arrives.
  _isLongPress = false;
  co_await Seconds(longPress);
  _isLongPress = true;
  autoSpinView->SetActive(true);
}

void SpinView::OnClickSpin() {
  // The click that ends a long press would otherwise shut the panel that the press has just
  // opened.
  if (_isLongPress) return;
  // An open panel takes the click for itself: it closes, and no bet starts.
  if (autoSpinView->IsActive()) {
    autoSpinView->SetActive(false);
  } else {
    _gameManager->StartBet();
  }
}

void AutoSpinView::Created() {
  GetObject().SetActive(false);
  // The switch says "stop" where the flag says "go on", hence the negation.
  stopWhenSpecial->SetStatus(!_manager->SpecialEventHasTimeoutToSkip);
  _manager->Times()
      .Values()
      .Subscribe([this](int times) {
        // 3 shows as "3", and -1, which is without end, as the word for auto; at 0 the button is
        // hidden.
        button->GetObject().SetActive(times != 0);
        text->SetText(times > 0 ? std::to_string(times) : Localized("auto"));
      })
      .EndWith(*this);
  button->Clicked().Subscribe([this] { _manager->Stop(); }).EndWith(*this);
}

void AutoSpinView::EnableAutoSpin(int times) {
  GetObject().SetActive(false);
  _manager->EnableAutoSpin(times);
}

void FastSpinView::Started() {
  _manager->FastModeObservable()
      .Subscribe([this](FastMode now) {
        // modeSprites needs an entry for each mode that comes, as the mode's number is the key. A
        // button without an image is left as it is.
        if (auto* image = mode->GetObject().Get<Image>()) image->SetSprite(modeSprites.at(now));
      })
      .EndWith(*this);
  mode->Clicked().Subscribe([this] { _manager->ChangeFastMode(); }).EndWith(*this);
}

void FreeSpinView::Started() {
  _dataSource->IsInFree()
      .Values()
      .Subscribe([this](bool isInFree) { freeTimesPanel->SetActive(isInFree); })
      .EndWith(*this);
  _dataSource->FreeTimes()
      .Values()
      .Subscribe([this](const FreeTimes& times) {
        // The second number is the whole round: 3 played and 7 left read "3/10". From 200 left on,
        // the text goes without the count.
        std::string count = fmt::format("{}/{}", times.Played, times.Played + times.Left);
        text1->SetText(times.Left >= tooManyFreeSpins ? Localized("free_spin")
                                                      : Localized("freespin_btn_txt", {{"{N}", count}}));
      })
      .EndWith(*this);
}

void LastWinView::Started() {
  _dataSource->IsDirtyWin()
      .Values()
      .Subscribe([this](bool isDirty) { winDes->SetText(Localized(isDirty ? "last_win_des" : "last_win")); })
      .EndWith(*this);
  _dataSource->WinObservable().Subscribe([this](int64_t win) { SetAmount(win); }).EndWith(*this);
  _dataSource->RunWinToCalled().Subscribe([this](const RunWinToData& data) { RunTo(data); }).EndWith(*this);
}

void LastWinView::SetAmount(int64_t amount) {
  _amount.Show(amount);
  // No win leaves the text empty, in place of a 0.
  if (amount == 0) lastWin->SetText("");
}

void LastWinView::RunTo(const RunWinToData& data) {
  _amount.CountUpTo(data.To, data.Duration, data.Delay);
  // The same for a count that would end at 0.
  if (data.To == 0) lastWin->SetText("");
}

void LastTotalWin::ShowAndSetTotalWin(int64_t win) {
  GetObject().SetActive(true);
  _totalWin->SetText(core::ToShortNumber(static_cast<double>(win)));
}

}  // namespace tidewheel::slots
