/*
 * Keeps bets going: the end of one, or a new count, starts a coroutine that waits until a spin is
 * possible and then bets.
 */
#include "slots/framework/spins/auto_spin_manager.h"

namespace tidewheel::slots {

void AutoSpinManager::Initialize() {
  _game.BetAllEventRunCompleted()
      .Subscribe(*this,
                 [this] {
                   if (!_game.HasPlayed()) DisableAutoSpin();
                   StartSoon();
                 })
      .EndWith(*this);
}

void AutoSpinManager::EnableAutoSpin(int times) {
  _times.Set(times);
  StartSoon();
}

void AutoSpinManager::StartSoon() {
  if (IsEnable() && !_start.IsRunning()) _start = StartAsync();
}

Task<> AutoSpinManager::StartAsync() {
  co_await _game.CanSpinTask();
  if (!IsEnable() || _game.IsBetting().Current()) co_return;  // the end of that bet starts the next
  if (!_game.StartBet()) {
    DisableAutoSpin();
  } else if (_times.Current() > 0) {
    // Only a count above 0 goes down: 3 becomes 2, while -1 stays and so never runs out.
    _times.Set(_times.Current() - 1);
  }
}

}  // namespace tidewheel::slots
