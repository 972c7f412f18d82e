/*
 * Lets the spinning reels of a group go on only together, and enters one symbol in the maps of all
 * columns that it covers. Reels are keyed by index; SyncReference collects their continuations
 * until the last spinning one has come.
 */
#include "slots/legacy/reel_locker.h"

#include "engine/base/log.h"
#include "slots/legacy/reel.h"

namespace tidewheel::legacy {

void ReelLocker::Join(Reel& reel) { _reels[reel.Index()] = &reel; }

void ReelLocker::Leave(Reel& reel) { _reels.erase(reel.Index()); }

void ReelLocker::SyncReference(Occasion occasion, int reelIndex, std::function<void()> goOn) {
  auto& waiting = _waiting[occasion];
  if (!waiting.insert_or_assign(reelIndex, std::move(goOn)).second) {
    LogError("ReelLocker", "reel {} was already waiting for the others", reelIndex);
  }
  for (auto& [column, reel] : _reels) {
    if (reel->IsSpinning() && !waiting.contains(column)) return;
  }
  // Emptied before the calls, so that what is handed in meanwhile waits for the next round.
  for (auto& [index, each] : std::exchange(waiting, {})) each();
}

bool ReelLocker::AreaAvailable(int firstCol, int colSpan, int firstRow, int rowSpan) const {
  for (int column = firstCol; column < firstCol + colSpan; ++column) {
    auto reel = _reels.find(column);
    if (reel == _reels.end() || !reel->second->Map().IsFree(firstRow, rowSpan)) return false;
  }
  return true;
}

void ReelLocker::OccupyArea(int firstCol, int firstRow, Symbol& symbol) {
  // Needs AreaAvailable to have said yes, as the lookups throw for a missing column.
  SymbolArea area = _reels.at(firstCol)->Pool().GetSymbolArea(symbol.Name());
  for (int column = firstCol; column < firstCol + area.colSpan; ++column) {
    _reels.at(column)->Map().OccupyArea(firstRow, symbol, area.rowSpan);
  }
}

}  // namespace tidewheel::legacy
