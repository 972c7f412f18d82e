#pragma once

#include "slots/framework/spins/auto_spin_manager.h"

namespace tidewheel::legacy {

// What titles of the older kind ask of the game that they are in.
class LocalData : public Scoped {
 public:
  LocalData(slots::GameDataSource& game, slots::AutoSpinManager& autoSpin)
      : _game(game), _autoSpin(autoSpin) {}

  int freeSpins() const { return _game.FreeLeft(); }
  bool InFreeSpin() const { return _game.IsInFree().Current(); }
  int64_t Bet() const { return _game.Bet(); }
  double boost() const { return _game.Boost().Current(); }
  int64_t lastWin() const { return _game.Win(); }
  void SetLastWin(int64_t win) { _game.SetWin(win); }
  bool isAutoSpin() const { return _autoSpin.IsEnable(); }
  // Whether a bonus waits for the player during auto spin.
  bool isStopOnBonus() const { return !_autoSpin.SpecialEventHasTimeoutToSkip; }
  // The last result's free spins count from here on.
  void Load() { _game.UpdateFreeFromSpinResult(); }

 private:
  slots::GameDataSource& _game;
  slots::AutoSpinManager& _autoSpin;
};

}  // namespace tidewheel::legacy
