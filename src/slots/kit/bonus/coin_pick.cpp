/*
 * Plays a pick of coins until its steps are used up. Taps and the clock lead to the same turn,
 * which takes the next prize, shows it and, after the last, completes the task awaited here.
 */
#include "slots/kit/bonus/coin_pick.h"

#include "slots/kit/bonus/bonus_game.h"

namespace tidewheel::legacy {

void TimedChoice::StartClock(Handler<void()> choose) const {
  if (countDownClock && _autoSpin && _autoSpin->IsEnable() && _autoSpin->SpecialEventHasTimeoutToSkip)
    countDownClock->StartTimer(maxBonusWaitTime, std::move(choose));
}

void TimedChoice::StopClock() const {
  if (countDownClock) countDownClock->CloseTimer();
}

Task<> CoinPick::TurnCoinsAsync(WealthCoinTapEvent& taps, Flip flip) {
  const Completion<> over;
  auto turn = [this, flip, over](int coin) {
    // Even a tap on a coin already turned stops the clock, which isn't started again.
    StopClock();
    const std::optional<Json> prize = _pick.Take(coin);
    if (!prize) return;
    flip(coin, prize->Text());
    core::Utils::AudioManager().PlaySound("match_coin_click");
    RaiseBonusOrFreeSelected();
    if (_pick.IsOver()) over.Set();
  };
  auto turnAll = [this, turn] {
    // Goes up from coin 0; those turned before yield nothing and are passed over.
    for (int coin = 0; !_pick.IsOver(); ++coin) turn(coin);
  };
  const Subscription tapping = taps.Subscribe(turn);
  StartClock(turnAll);
  co_await over.GetTask();
}

}  // namespace tidewheel::legacy
