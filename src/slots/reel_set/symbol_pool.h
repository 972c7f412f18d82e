#pragma once

#include "slots/reel_set/cell_effect.h"
#include "slots/reel_set/symbol.h"
#include "slots/reels/symbol_pool_core.h"

namespace tidewheel::slots {

// The symbols of a reel set. Its cellHeight is in the units of the reels.
class SymbolPool : public SymbolPoolCore {
 public:
  Symbol* GetSymbolObject(std::string_view symbolName) {
    return dynamic_cast<Symbol*>(SymbolPoolCore::GetSymbolObject(symbolName));
  }

  float LocalCellHeight() const override { return cellHeight; }
  // As large as it is seen, in the units of a canvas.
  float CellHeight() const { return cellHeight * GetObject().WorldScale().y * 100; }
  const CellEffect* CellEffectTemplate() const { return cellEffect.Get(); }

 private:
  void Created() override {
    Fill({symbolTemplates, generateSymbolInorder, initializedSymbolIndex, symbolWeights});
  }

  std::vector<Ref<Object>> symbolTemplates;  // none: the children
  Ref<CellEffect> cellEffect;                // copied for each cell
  bool generateSymbolInorder = false;        // in place of at random
  int initializedSymbolIndex = 0;
  std::vector<SymbolWeight> symbolWeights;

  BOOST_DESCRIBE_CLASS(SymbolPool, (SymbolPoolCore), (), (),
                       (symbolTemplates, cellEffect, generateSymbolInorder, initializedSymbolIndex,
                        symbolWeights))
};

}  // namespace tidewheel::slots
