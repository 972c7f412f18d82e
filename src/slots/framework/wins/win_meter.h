#pragma once

#include "core/data/amounts.h"
#include "engine/stream/property.h"

namespace tidewheel::slots {

// A wish that the win meter runs to an amount, so many seconds from now, in so many seconds.
struct RunWinToData {
  int64_t To;
  float Delay, Duration;
};

// What a bet has won, and what the player sees of it.
class WinMeter {
 public:
  int64_t PendingWin() const { return _pendingWin; }  // so far
  void SetPendingWin(int64_t win) { _pendingWin = win; }

  // What the meter shows, or runs to; 0 while it still shows the bet before. It never passes the pending win.
  int64_t Win() const { return _isDirty.Current() ? 0 : _win; }
  void SetWin(int64_t win) { RunWinTo(win, 0, 1); }
  void AddWin(int64_t win) { SetWin(core::Sum(Win(), win)); }
  void RunWinTo(int64_t value, float delay, float duration);
  void SetWinToPendingWin();
  // A new bet begins: what it shows is the win of the one before.
  void SetWinDirty();

  // For the views.
  const ReadOnlyProperty<bool>& IsDirtyWin() const { return _isDirty; }
  Stream<int64_t> WinObservable() const;  // where the meter jumps to; first where it stands
  const Subject<RunWinToData>& RunWinToCalled() const { return _runWinToCalled; }

 private:
  int64_t _pendingWin = 0, _win = 0;
  Property<bool> _isDirty;
  Subject<int64_t> _setLastWin;
  Subject<RunWinToData> _runWinToCalled;
};

}  // namespace tidewheel::slots
