/*
 * Covers whole reels with dragon symbols and fits the stopping and the win effects of the reels to
 * them. The covered reels are read at the start of a spin from the record and again from the
 * result. The list _dragons holds what is in place: it prevents a second dragon on a reel and
 * shapes the outlook, until ClearHeld empties it.
 */
#include "slots/titles/ember_keep/dragon_reels_slots.h"

#include <fmt/core.h>

#include "engine/base/log.h"

namespace tidewheel::ember_keep {

using legacy::Symbol;

void DragonReelsSlots::Created() {
  ScatterCountSlots::Created();
  // An aborted spin gives up its dragons as well.
  OnAbortSpin.Subscribe(*this, [this] { ClearHeld(); }).EndWith(*this);
}

void DragonReelsSlots::Spin() {
  ScatterCountSlots::Spin();
  RenderWildReels(_record->GetAttr("next")["wild_reels"]);
}

legacy::RenderTaskRef DragonReelsSlots::RenderSpinAsync(const Json& spinData) {
  // Placed before the base class takes the result, so that GetOutlook already counts them.
  RenderWildReels(spinData["wild_reels"]);
  return ScatterCountSlots::RenderSpinAsync(spinData);
}

DragonReelsSlots::Steps DragonReelsSlots::CreateSpinRenderTasks() {
  return {Step(&DragonReelsSlots::Next_RenderResult), Step(&DragonReelsSlots::Next_RenderWin)};
}

void DragonReelsSlots::RenderWildReels(const Json& covered) {
  for (const Json& each : covered) {
    const int reel = FromJson<int>(each);
    // A reel out of range is logged and skipped, and the rest are still covered. With five reels,
    // 0 to 4 are valid.
    if (reel < 0 || reel >= std::ssize(reels)) {
      LogError("DragonReelsSlots", "there is no reel {} for a dragon", reel);
    } else if (!IsCovered(reel)) {
      // The list is empty until the first dragon lands, and then has one entry for each reel. A
      // reel named both at the start and in the result keeps the dragon it has.
      _dragons.resize(reels.size());
      _dragons[reel] = reels[reel]->PlaceFloatingSymbol(0, dragon);
    }
  }
}

void DragonReelsSlots::ClearHeld() {
  // With the list empty, IsCovered is false for every reel.
  _dragons.clear();
  ScatterCountSlots::ClearHeld();
}

std::vector<legacy::ReelOutlook> DragonReelsSlots::GetOutlook() const {
  std::vector<legacy::ReelOutlook> outlook = ScatterCountSlots::GetOutlook();
  for (size_t i = 0; i < outlook.size(); ++i) {
    // The first reel has none before it to stop with. If reels 0 and 2 are covered, 0 stops by
    // itself and 2 stops with 1.
    if (IsCovered(i)) outlook[i] = {.hasScatter = false, .stopsWithLast = i > 0};
  }
  return outlook;
}

void DragonReelsSlots::RenderWinning(const Json& lines) {
  const std::vector<core::IntVector2> positions = PositionsOf(lines);
  const std::vector<Symbol*> winners = GetSymbols(positions);
  for (Symbol* each : winners) {
    int rows = 0;
    // Looks for the winning cells that this symbol fills. A dragon of three rows from row 0, with
    // wins at rows 0 and 2, plays "row_0" and "row_2"; with row 1 as well, the count equals its
    // length and the full show follows. A symbol of one row gets both at once.
    for (core::IntVector2 cell : positions) {
      if (SeenSymbol(cell) != each) continue;
      ++rows;
      each->RenderEffect(fmt::format("row_{}", cell.y - each->FirstRow), renderingId);
    }
    if (rows == each->Length()) each->RenderWinning(legacy::untilCompleted, renderingId);
  }
  ShowOnStage(winners, lines);
}

}  // namespace tidewheel::ember_keep
