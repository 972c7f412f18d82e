#pragma once

#include <map>

#include "slots/legacy/symbol.h"
#include "slots/legacy/symbol_name.h"

namespace tidewheel::legacy {

// How likely a symbol is to come among the random ones; 100 where nothing is said.
struct SymbolWeight {
  std::string name;
  int weight = 0;
};
BOOST_DESCRIBE_STRUCT(SymbolWeight, (), (name, weight))

// How many of a symbol come in a row among the random ones: from min up to, but not including, max.
struct SymbolBlockSizeRange {
  std::string name;
  int min = 1, max = 2;
};
BOOST_DESCRIBE_STRUCT(SymbolBlockSizeRange, (), (name, min, max))

// The symbols of a machine, made ahead from a template for each name.
class SymbolPool : public Component {
 public:
  // For any name that names one (see symbol_name.h); none where there is no such symbol, which is logged.
  Symbol* GetSymbolObject(std::string_view symbolName);
  void RetakeSymbol(Symbol& symbol);

  // Whether it names a symbol, and a cell that this has.
  bool Knows(std::string_view symbolName) const;
  Object* GetSymbolPrefab(std::string_view symbolName) const;  // its template; none for an unknown name
  SymbolArea GetSymbolArea(std::string_view symbolName) const;
  // By these weights; where all are 0, the last one.
  std::string GetRandomName(const std::vector<SymbolWeight>& weights);
  // One that covers a single cell.
  std::string FindPlaceholderName(const std::vector<std::string>& exclude);

  // Other templates, one for each name. What is on the reels stays until it is taken away.
  void SetTemplates(std::vector<Ref<Object>> templates);

  float LocalCellHeight() const { return cellHeight * 100; }  // in the parent of the reels
  float CellHeight() const;                                   // in the world
  float StepTime() const { return stepTime; }                 // seconds that a reel takes for a cell
  int MaxSymbolLength() const { return maxSymbolLength; }
  const Ref<Object>& WinningFrame() const { return winningFramePrefab; }

 private:
  void Created() override;
  void Initialize();
  void CreateSymbolToPool(const Object& original);

  std::vector<Ref<Object>> symbolPrefabs;  // none: the children
  Ref<Object> winningFramePrefab;
  bool GenerateSymbolInorder = false;  // in place of at random
  int InitializedSymbolIndex = 0;
  int initialPoolSize = 60;  // of each
  float cellHeight = 1, stepTime = 0.05f;
  int maxSymbolLength = 4;

  struct Queue {
    Ref<Object> original;
    int length = 1;
    std::vector<Ref<Symbol>> waiting{};
  };
  std::map<std::string, Queue, std::less<>> _queues;
  std::vector<std::string> _names, _placeholderNames;
  int _lastSymbolIndex = 0;

  BOOST_DESCRIBE_CLASS(SymbolPool, (Component), (), (),
                       (symbolPrefabs, winningFramePrefab, GenerateSymbolInorder, InitializedSymbolIndex,
                        initialPoolSize, cellHeight, stepTime, maxSymbolLength))
};

}  // namespace tidewheel::legacy
