#include "slots/framework/wins/win_meter.h"

#include <algorithm>

namespace tidewheel::slots {

void WinMeter::RunWinTo(int64_t value, float delay, float duration) {
  // The last bet's win is cleared first, so that the new run doesn't start from it.
  if (_isDirty.Current()) _setLastWin.Send(0);
  _isDirty.Set(false);
  // With 500 pending, a wish for 800 runs to 500.
  _win = std::min(_pendingWin, value);
  _runWinToCalled.Send({_win, delay, duration});
}

void WinMeter::SetWinToPendingWin() {
  _isDirty.Set(false);
  _win = _pendingWin;
  _setLastWin.Send(_win);
}

void WinMeter::SetWinDirty() {
  if (_win > 0) _isDirty.Set(true);
}

Stream<int64_t> WinMeter::WinObservable() const { return _setLastWin.StartWith(_win); }

}  // namespace tidewheel::slots
