#pragma once

#include "slots/legacy/machine/cell_effect.h"
#include "slots/legacy/machine/reel_locker.h"
#include "slots/legacy/machine/symbol_pool.h"
#include "slots/reels/reel_core.h"

namespace tidewheel::legacy {

using slots::SymbolBlockSizeRange;

// A reel that is drawn up a little before it rolls, and lands with a sound and a bounce. Titles derive from
// it for another Axis, or another RenderFinalMove.
class Reel : public slots::ReelCore {
 public:
  SymbolPool& Pool() const { return dynamic_cast<SymbolPool&>(*symbolPool); }

  Signal OnRenderFinalMove;  // it begins to land
  SceneEvent<> onSpinFinished;
  // Once, 0.3 s after it has landed next.
  void OnceSpinFinished(Handler<void()> callback);

  // In place of all that lies on it.
  void Reset(const std::vector<std::string>& symbols);

  // None on an empty row. Those that cover several rows are there once. Rows are counted as they are seen,
  // also when the strip was nudged.
  Symbol* GetSymbol(int row) const { return dynamic_cast<Symbol*>(Map().At(row + NudgedBy())); }
  std::vector<Symbol*> GetSymbols(int firstRow, int lastRow) const {
    return slots::SymbolsAs<Symbol>(Map().Symbols(firstRow + NudgedBy(), lastRow + NudgedBy()));
  }
  std::vector<Symbol*> GetSymbols(const std::vector<int>& rows) const;
  std::vector<Symbol*> GetVisibleSymbols() const { return GetSymbols(0, VisibleRows() - 1); }
  Symbol* TryPlaceSymbol(int row, std::string_view name, bool append) {
    return dynamic_cast<Symbol*>(ReelCore::TryPlaceSymbol(row, name, append));
  }

  // That this reel may bring what the player hopes for.
  void SetIsExpected(bool isExpected);

  // Over the strip, which turns beneath it, until ClearFloating.
  virtual Symbol* PlaceFloatingSymbol(int row, std::string name);
  Symbol* HeldSymbol(int row) const;  // the copy over this row; none
  void RenderWinningFrame(int row, std::string_view id = symbolRendering) {
    RenderCellEffect(row, "frame", 9999, id);
  }
  void RenderCellEffect(int row, std::string_view name, double duration,
                        std::string_view id = symbolRendering);

  std::string StopSound = "reel_stop";

 protected:
  void Initialize() override;
  void SetOff() override;
  void RenderFinalMove() override;
  void FinishSpin() override;

 private:
  void Placed(slots::SymbolCore& symbol) override;

  Ref<Object> expectation;  // seen while the player holds his breath for this reel

  std::vector<Ref<Object>> _cellEffects;
  Ref<Symbol> _previousSymbol;

  BOOST_DESCRIBE_CLASS(Reel, (slots::ReelCore), (), (), (onSpinFinished, expectation))
};

}  // namespace tidewheel::legacy
