#pragma once

#include <map>

#include "slots/legacy/symbol.h"

namespace tidewheel::legacy {

// How likely a symbol is to come among the random ones; 100 where nothing is said.
struct SymbolWeight {
  std::string name;
  int weight = 0;
};
BOOST_DESCRIBE_STRUCT(SymbolWeight, (), (name, weight))

// The cells that a symbol covers.
struct SymbolArea {
  int rowSpan = 1, colSpan = 1;
  friend bool operator==(const SymbolArea&, const SymbolArea&) = default;
};

// The symbols of a machine, made ahead from a template each. Names may say which cell of a tall symbol is
// meant ("wild_2"), and how many rows and columns a wide one covers ("wild[3x2]").
class SymbolPool : public Component {
 public:
  // None for a name that it doesn't know; that is logged.
  Symbol* GetSymbolObject(std::string_view symbolName);
  void RetakeSymbol(Symbol& symbol);

  // By these weights. None when there are no symbols at all.
  std::string GetRandomName(const std::vector<SymbolWeight>& weights);
  // One that covers a single cell.
  std::string FindPlaceholderName(const std::vector<std::string>& exclude);
  SymbolArea GetSymbolArea(std::string_view symbolName) const;
  bool Knows(std::string_view symbolName) const;

  // Other templates from now on, one for each name.
  void SetTemplates(std::vector<Ref<Object>> templates);

  float CellHeight() const;  // in the world
  float LocalCellHeight() const { return cellHeight * 100; }
  float StepTime() const { return stepTime; }  // seconds that a reel takes for a cell
  int MaxSymbolLength() const { return maxSymbolLength; }
  Object* WinningFrame() const { return winningFramePrefab.Get(); }  // the template; none

 private:
  std::vector<Ref<Object>> symbolPrefabs;
  Ref<Object> winningFramePrefab;
  bool GenerateSymbolInorder = false;
  int InitializedSymbolIndex = 0;
  int initialPoolSize = 60;
  float cellHeight = 1, stepTime = 0.05f;
  int maxSymbolLength = 4;
  std::vector<SymbolWeight> symbolWeights;

  BOOST_DESCRIBE_CLASS(SymbolPool, (Component), (), (),
                       (symbolPrefabs, winningFramePrefab, GenerateSymbolInorder, InitializedSymbolIndex,
                        initialPoolSize, cellHeight, stepTime, maxSymbolLength, symbolWeights))
};

}  // namespace tidewheel::legacy
