/*
 * The bar's buttons and texts follow the properties of the managers, and clicks go back to the
 * managers as calls. A click changes nothing here by itself: the manager moves first, and its
 * properties then bring the bar up to date. Apart from that, a watcher of the spinning state stops
 * a spin that is left to run.
 */
#include "slots/small_spin/presenters.h"

#include <fmt/format.h>

#include "core/scene/stream_binding.h"
#include "core/text/number_text.h"
#include "engine/stream/combine.h"
#include "engine/task/waits.h"

namespace tidewheel::slots {
namespace {

constexpr double autoStopSeconds = 3;

// The button does this while it may, as long as its owner is there.
template <class Service>
void Offer(Component& owner, const Ref<Button>& button, const ReadOnlyProperty<bool>& may, Service& service,
           void (Service::*act)()) {
  // The callback has its own copy of `button`, but holds the service by reference, so the service
  // must outlive the owner.
  may.Values().Subscribe([button](bool can) { button->SetInteractable(can); }).EndWith(owner);
  button->Clicked().Subscribe([&service, act] { (service.*act)(); }).EndWith(owner);
}

}  // namespace

void BetPresenter::Created() {
  BetManagerV2& bets = *_betManager;
  bets.Bet()
      .Values()
      .Subscribe([this](int64_t now) { bet->SetText(core::ToShortNumber(static_cast<double>(now))); })
      .EndWith(*this);
  // This lock is apart from those of the single buttons, which go on following the ladder while
  // the group is off.
  bets.CanSetBet.Values().Subscribe([this](bool can) { betGroup->SetInteractable(can); }).EndWith(*this);
  Offer(*this, increase, bets.CanIncreaseBet(), bets, &BetManagerV2::IncreaseBet);
  Offer(*this, decrease, bets.CanDecreaseBet(), bets, &BetManagerV2::DecreaseBet);
  Offer(*this, maxBet, bets.CanSetMaxBet(), bets, &BetManagerV2::SetMaxBet);
}

void SpinPresenter::Created() {
  SpinManagerV2& spins = *_spinManager;
  Offer(*this, spinButton, spins.CanSpin, spins, &SpinManagerV2::Spin);
  Offer(*this, freeSpinButton, spins.CanSpin, spins, &SpinManagerV2::Spin);
  Offer(*this, stopButton, spins.CanStop(), spins, &SpinManagerV2::Stop);
  CombineLatest(spins.IsSpinning().Values(), spins.IsFreeSpin().Values())
      .Subscribe([this](bool isSpinning, bool isFree) {
        // Just one of the three is shown: stop during any spin, otherwise the free button or the
        // ordinary one.
        spinButton->GetObject().SetActive(!isSpinning && !isFree);
        freeSpinButton->GetObject().SetActive(!isSpinning && isFree);
        stopButton->GetObject().SetActive(isSpinning);
      })
      .EndWith(*this);
  CombineLatest(spins.FreePlayed().Values(), spins.FreeSpins().Values())
      .Subscribe([this](int played, int all) { freeSpins->SetText(fmt::format("{}/{}", played, all)); })
      .EndWith(*this);
}

void LastWinPresenter::Created() {
  _lastWinManager->Amount()
      .Values()
      .Subscribe([this](int64_t win) {
        _shown.CountUpTo(win, 1);
        if (win == 0) amount->SetText("");
      })
      .EndWith(*this);
}

void AutoStopPresenter::Created() {
  _spinManager->IsSpinning()
      .Values()
      .Subscribe([this](bool isSpinning) {
        // Runs at the end of a spin too, so that a wait left from one spin can't stop the next.
        _wait.Cancel();
        if (isSpinning) _wait = StopLaterAsync();
      })
      .EndWith(*this);
}

Task<> AutoStopPresenter::StopLaterAsync() {
  // The time counts from when stopping is allowed, not from the start of the spin: if that takes
  // 0.5 s, Stop comes at 3.5 s.
  co_await _spinManager->CanStop().Values().First([](bool can) { return can; });
  co_await Seconds(autoStopSeconds);
  _spinManager->Stop();
}

}  // namespace tidewheel::slots
