#pragma once

#include <deque>
#include <map>

#include "slots/reels/symbol_core.h"
#include "slots/reels/symbol_name.h"

namespace tidewheel::slots {

// How likely a symbol is to come among the random ones; 100 where nothing is said.
struct SymbolWeight {
  std::string name;
  int weight = 0;
};
BOOST_DESCRIBE_STRUCT(SymbolWeight, (), (name, weight))

// The symbols of a machine, made ahead from a template for each name.
class SymbolPoolCore : public Component {
 public:
  // For any name that names one (see symbol_name.h), the one that has waited longest; none where there is no
  // such symbol, which is logged.
  SymbolCore* GetSymbolObject(std::string_view symbolName);
  // Also a copy of one. It waits once, however often it is given back.
  void RetakeSymbol(SymbolCore& symbol);

  const std::vector<std::string>& Names() const { return _names; }
  // Whether it names a symbol, and a cell that this has.
  bool Knows(std::string_view symbolName) const;
  Object* GetSymbolTemplate(std::string_view symbolName) const;  // none for an unknown name
  SymbolArea GetSymbolArea(std::string_view symbolName) const;
  // By these weights, and else by its own; where all are 0, the last one.
  std::string GetRandomName(const std::vector<SymbolWeight>& weights);
  // One that covers a single cell.
  std::string FindPlaceholderName(const std::vector<std::string>& exclude);

  virtual float LocalCellHeight() const = 0;   // on a reel
  float StepTime() const { return stepTime; }  // seconds that a reel takes for a cell
  int MaxSymbolLength() const { return maxSymbolLength; }

 protected:
  struct Stock {
    std::vector<Ref<Object>> templates;  // none: the children
    bool isInOrder = false;              // in place of at random,
    int lastIndex = 0;                   // from the name after this one
    std::vector<SymbolWeight> weights{};
  };
  // In place of what it had. What is on the reels stays until it is taken away.
  void Fill(Stock stock);

  float cellHeight = 1;

 private:
  struct Queue {
    Ref<Object> original;
    SymbolArea area;
    std::deque<Ref<SymbolCore>> waiting{};
  };
  void CreateSymbolToPool(Queue& queue);
  void Enqueue(Queue& queue, SymbolCore& symbol);
  int WeightOf(const std::string& name, const std::vector<SymbolWeight>& overrides) const;

  int initialPoolSize = 60;  // of each
  float stepTime = 0.05f;
  int maxSymbolLength = 4;

  Stock _stock;
  std::map<std::string, Queue, std::less<>> _queues;
  std::vector<std::string> _names, _placeholderNames;

  BOOST_DESCRIBE_CLASS(SymbolPoolCore, (Component), (), (cellHeight),
                       (initialPoolSize, stepTime, maxSymbolLength))
};

}  // namespace tidewheel::slots
