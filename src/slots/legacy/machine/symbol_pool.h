#pragma once

#include "slots/legacy/machine/symbol.h"
#include "slots/reels/symbol_pool_core.h"

namespace tidewheel::legacy {

using slots::SymbolWeight;

// The symbols of a machine. Its cellHeight counts in hundreds.
class SymbolPool : public slots::SymbolPoolCore {
 public:
  Symbol* GetSymbolObject(std::string_view symbolName) {
    return dynamic_cast<Symbol*>(SymbolPoolCore::GetSymbolObject(symbolName));
  }
  Object* GetSymbolPrefab(std::string_view symbolName) const { return GetSymbolTemplate(symbolName); }
  // Other templates, one for each name. What is on the reels stays until it is taken away.
  void SetTemplates(std::vector<Ref<Object>> templates) {
    Fill({std::move(templates), GenerateSymbolInorder, InitializedSymbolIndex});
  }

  float LocalCellHeight() const override { return cellHeight * 100; }
  float CellHeight() const { return LocalCellHeight() * GetObject().WorldScale().y; }  // in the world
  const Ref<Object>& WinningFrame() const { return winningFramePrefab; }

 private:
  void Created() override { SetTemplates(symbolPrefabs); }

  std::vector<Ref<Object>> symbolPrefabs;  // none: the children
  Ref<Object> winningFramePrefab;
  bool GenerateSymbolInorder = false;  // in place of at random
  int InitializedSymbolIndex = 0;

  BOOST_DESCRIBE_CLASS(SymbolPool, (slots::SymbolPoolCore), (), (),
                       (symbolPrefabs, winningFramePrefab, GenerateSymbolInorder, InitializedSymbolIndex))
};

}  // namespace tidewheel::legacy
