/*
 * Shows three middle reels either as ordinary ones or as one big reel. `_inBigReelGame` decides
 * which symbols they draw, how a held big symbol is written into a result, and how wins are
 * framed. It changes only in SetInBigReelGame, which exchanges scenery, pools and symbols along
 * with it.
 */
#include "slots/titles/tower_of_hours/big_reel_slots.h"

#include "core/data/collections.h"
#include "slots/reels/add_once.h"

namespace tidewheel::tower_of_hours {

namespace {

constexpr int firstMiddle = 1, lastMiddle = 3, bigRows = 3;
const core::IntVector2 bigCell{firstMiddle, 0};

std::string BigCellName(const std::string& symbol, int row) {
  return symbol + "[3x3]_" + std::to_string(row);
}

}  // namespace

void BigReelRiduradevEdezSlots::Started() {
  RiduradevEdezSlots::Started();
  for (const Ref<legacy::Reel>& each : reels) each->Reset(DrawSymbols(false));
  // A player who comes in with free spins left begins with the big reel at once. This comes after
  // the loop, since it gives the middle reels their symbols anew.
  SetInBigReelGame(_record->GetInteger("freespins") > 0);
}

void BigReelRiduradevEdezSlots::SetInBigReelGame(bool inBigReelGame) {
  StopWinRendering();
  _inBigReelGame = inBigReelGame;
  legacy::SetActive(_middleAreaForgroundObjs, !inBigReelGame);
  legacy::SetActive(_middleAreaBackgroundObjs, inBigReelGame);
  // The pools change before the next loop draws, as the names drawn must fit the pool in use.
  for (int i = firstMiddle; i <= lastMiddle; ++i)
    reels.at(i)->Change(inBigReelGame ? *MegaSymbolPool : *NormalSymbolPool,
                        inBigReelGame ? locker.Get() : nullptr);
  for (int i = firstMiddle; i <= lastMiddle; ++i) reels[i]->RenderInitial(DrawSymbols(inBigReelGame));
}

// Enough for a reel, with what comes into view as it sets off.
std::vector<std::string> BigReelRiduradevEdezSlots::DrawSymbols(bool areBig) const {
  std::vector<std::string> names;
  // Three draws give three names for an ordinary reel, or nine for a big one, as each symbol then
  // takes three rows.
  for (int i = 0; i < 3; ++i) {
    const std::string symbol = core::RandomItem(_middleInitialSymbols);
    if (!areBig) names.push_back(symbol);
    for (int row = 0; areBig && row < bigRows; ++row) names.push_back(BigCellName(symbol, row));
  }
  return names;
}

slots::Layout BigReelRiduradevEdezSlots::GetReplacedResultSymbols(slots::Layout grid) const {
  grid = RiduradevEdezSlots::GetReplacedResultSymbols(std::move(grid));
  // A held big symbol is listed by one cell only, so its name has to be spread here over the nine
  // cells that it covers.
  if (!_inBigReelGame || std::ranges::count(_roundsStickySymbolPosList, bigCell) == 0) return grid;
  for (int reel = firstMiddle; reel <= lastMiddle && reel < std::ssize(grid); ++reel) {
    for (int row = 0; row < std::min<int>(bigRows, std::ssize(grid[reel])); ++row)
      grid[reel][row] = BigCellName(replaceSymbolsForReels.at(0), row);
  }
  return grid;
}

void BigReelRiduradevEdezSlots::RenderWinningPositions(const slots::Positions& positions) {
  slots::Positions framed;
  for (core::IntVector2 each : positions) {
    const bool isBig = _inBigReelGame && each.x >= firstMiddle && each.x <= lastMiddle;
    // Cells (1,2), (2,0) and (4,1) become (1,0) and (4,1) in the big reel game, so the big symbol
    // is framed once.
    slots::AddOnce(framed, isBig ? bigCell : each);
  }
  RiduradevEdezSlots::RenderWinningPositions(framed);
}

}  // namespace tidewheel::tower_of_hours
