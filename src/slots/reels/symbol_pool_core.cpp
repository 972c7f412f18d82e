/*
 * Lends out symbols by name and takes them back. Fill prepares the templates and makes a queue of
 * hidden copies for each name; GetSymbolObject takes from the front of a queue, and RetakeSymbol
 * puts back at its end. _isWaiting tells whether a symbol lies in the pool, and guards against
 * queueing it twice. Random names are drawn from the same names that Fill has gathered.
 */
#include "slots/reels/symbol_pool_core.h"

#include <algorithm>

#include "engine/base/log.h"
#include "engine/base/random.h"
#include "engine/object/world.h"

namespace tidewheel::slots {

void SymbolPoolCore::Fill(Stock stock) {
  _stock = std::move(stock);
  if (_stock.templates.empty()) {
    for (Object* child : GetObject().Children()) {
      SymbolCore* symbol = child->Get<SymbolCore>();
      // Waiting copies are children too, and must not become templates when Fill runs again.
      if (symbol && !symbol->_isWaiting) _stock.templates.emplace_back(child);
    }
  }
  for (auto& [name, queue] : std::exchange(_queues, {})) {
    for (const Ref<SymbolCore>& each : queue.waiting) {
      if (each) each->GetObject().Destroy();
    }
  }
  _names.clear();
  _placeholderNames.clear();
  for (const Ref<Object>& each : _stock.templates) {
    each->SetActive(false);
    SymbolCore& symbol = *each->Get<SymbolCore>();
    if (symbol.name.empty()) symbol.name = each->Name();
    // The area in the name wins over length: "big[2x3]" is 2 rows by 3 columns, while a plain name
    // with length 3 is 3 by 1. Both are settled before the copies are made.
    SymbolArea area = ParseArea(symbol.name).value_or(SymbolArea{symbol.length, 1});
    symbol.length = area.rowSpan;
    _names.push_back(symbol.name);
    // Placeholders cover one cell and have a weight above 0 in the stock.
    if (area == SymbolArea() && WeightOf(symbol.name, {}) > 0) _placeholderNames.push_back(symbol.name);
    Queue& queue = _queues.insert_or_assign(symbol.name, Queue{each, area}).first->second;
    for (int i = 0; i < initialPoolSize; ++i) CreateSymbolToPool(queue);
  }
}

void SymbolPoolCore::CreateSymbolToPool(Queue& queue) {
  Enqueue(queue, *World::Get().Copy(*queue.original, &GetObject()).Get<SymbolCore>());
}

void SymbolPoolCore::Enqueue(Queue& queue, SymbolCore& symbol) {
  symbol._pool = this;
  symbol._isWaiting = true;
  queue.waiting.emplace_back(&symbol);
}

bool SymbolPoolCore::Knows(std::string_view symbolName) const {
  int cell = ParseSymbolOffset(symbolName);
  // A symbol of three rows has cells 0 to 2. An unreadable cell is -1 and fails here.
  return _queues.contains(TrimName(symbolName)) && cell >= 0 && cell < GetSymbolArea(symbolName).rowSpan;
}

Object* SymbolPoolCore::GetSymbolTemplate(std::string_view symbolName) const {
  auto queue = _queues.find(TrimName(symbolName));
  return queue == _queues.end() ? nullptr : queue->second.original.Get();
}

SymbolArea SymbolPoolCore::GetSymbolArea(std::string_view symbolName) const {
  auto queue = _queues.find(TrimName(symbolName));
  return queue == _queues.end() ? SymbolArea() : queue->second.area;
}

SymbolCore* SymbolPoolCore::GetSymbolObject(std::string_view symbolName) {
  if (!Knows(symbolName)) {
    LogError("SymbolPool", "Symbol Not Found: {}", symbolName);
    return nullptr;
  }
  Queue& queue = _queues.find(TrimName(symbolName))->second;
  while (!queue.waiting.empty() && !queue.waiting.front()) queue.waiting.pop_front();
  // When all copies are out, the pool grows by one, so there is a front to take.
  if (queue.waiting.empty()) CreateSymbolToPool(queue);
  SymbolCore& symbol = *queue.waiting.front();
  queue.waiting.pop_front();
  symbol._isWaiting = false;
  symbol.GetObject().SetLocalScale({1, 1, 1});
  symbol.GetObject().SetActive(true);
  symbol.Taken();
  return &symbol;
}

void SymbolPoolCore::RetakeSymbol(SymbolCore& symbol) {
  if (symbol._isWaiting) return;
  symbol.FirstCol = SymbolCore::offReel;
  // A fall still running would go on moving it in the pool, and block Drop when it is next taken.
  symbol.CompleteDrop();
  symbol.SetFloatingBgActive(false);
  symbol.Leaving();
  auto queue = _queues.find(symbol.name);
  // A later Fill may have dropped the name while the symbol was on a reel; it then has no queue to
  // return to.
  if (queue == _queues.end()) return symbol.GetObject().Destroy();
  symbol.GetObject().SetActive(false);
  symbol.GetObject().SetParent(&GetObject(), Object::Keep::LocalPlace);
  Enqueue(queue->second, symbol);
  symbol.Retaken();
}

int SymbolPoolCore::WeightOf(const std::string& name, const std::vector<SymbolWeight>& overrides) const {
  int weight = 100;
  for (const auto* list : {&_stock.weights, &overrides}) {
    // The last match wins, so overrides beat the stock's weights, and 100 holds where neither has
    // the name.
    for (const SymbolWeight& each : *list) {
      if (each.name == name) weight = each.weight;
    }
  }
  return weight;
}

std::string SymbolPoolCore::GetRandomName(const std::vector<SymbolWeight>& weights) {
  if (_names.empty()) return {};
  if (_stock.isInOrder) {
    // Weights play no part here. A lastIndex of -1 starts with the first name, 0 with the second.
    _stock.lastIndex = (_stock.lastIndex + 1) % static_cast<int>(_names.size());
    return _names[_stock.lastIndex];
  }
  int64_t sum = 0;
  for (const std::string& name : _names) sum += WeightOf(name, weights);
  int64_t left = Random::Int(0, sum);
  // With weights 100, 0 and 50, a draw of 120 passes the first, leaving 20, then the second, and
  // falls within the third.
  for (const std::string& name : _names) {
    int weight = WeightOf(name, weights);
    if (left < weight) return name;
    left -= weight;
  }
  return _names.back();
}

std::string SymbolPoolCore::FindPlaceholderName(const std::vector<std::string>& exclude) {
  std::vector<std::string> names;
  std::ranges::copy_if(_placeholderNames, std::back_inserter(names), [&](const std::string& name) {
    return std::ranges::find(exclude, name) == exclude.end();
  });
  if (names.empty()) {
    LogError("SymbolPool", "every symbol of one cell is excluded: any of them comes");
    // With no single-cell symbol at all, any name may come, even one that covers more.
    names = _placeholderNames.empty() ? _names : _placeholderNames;
  }
  return names.empty() ? "" : names[Random::Int(0, static_cast<int64_t>(names.size()))];
}

}  // namespace tidewheel::slots
