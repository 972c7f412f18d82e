/*
 * Keeps a queue of ready copies for each symbol name, so that reels borrow symbols and hand them
 * back instead of making and destroying them during a spin. Initialize builds the queues from the
 * templates, GetSymbolObject takes a copy out and RetakeSymbol puts it back. The random names are
 * drawn from the same templates, so Initialize renews the name lists together with the queues.
 */
#include "slots/legacy/symbol_pool.h"

#include <algorithm>

#include "engine/base/log.h"
#include "engine/base/random.h"
#include "engine/object/world.h"
#include "slots/legacy/add_once.h"

namespace tidewheel::legacy {
namespace {

constexpr int usualWeight = 100;

}  // namespace

void SymbolPool::Created() {
  // The children are gathered before Initialize runs, because the copies it makes become children
  // of the pool too and would be taken for templates.
  if (symbolPrefabs.empty()) {
    for (Object* child : GetObject().Children()) {
      if (child->Get<Symbol>()) symbolPrefabs.emplace_back(child);
    }
  }
  Initialize();
}

void SymbolPool::SetTemplates(std::vector<Ref<Object>> templates) {
  symbolPrefabs = std::move(templates);
  Initialize();
}

void SymbolPool::Initialize() {
  // Only waiting symbols are destroyed. Those on the reels are in no queue and live on until
  // RetakeSymbol gets them.
  for (auto& [name, queue] : std::exchange(_queues, {})) {
    for (const Ref<Symbol>& each : queue.waiting) {
      if (each) each->GetObject().Destroy();
    }
  }
  _names.clear();
  _placeholderNames.clear();
  _lastSymbolIndex = InitializedSymbolIndex;
  for (const Ref<Object>& each : symbolPrefabs) {
    each->SetActive(false);
    Symbol& symbol = *each->Get<Symbol>();
    // The name is settled on the template before it is copied, because CreateSymbolToPool finds
    // the queue by the name that the copy carries.
    if (symbol.name.empty()) symbol.name = each->Name();
    _names.push_back(symbol.name);
    if (symbol.length == 1) _placeholderNames.push_back(symbol.name);
    // The queue has to exist before the first copy is made: CreateSymbolToPool uses what it looks
    // up without a check.
    _queues.insert_or_assign(symbol.name, Queue{each, symbol.length});
    for (int i = 0; i < initialPoolSize; ++i) CreateSymbolToPool(*each);
  }
}

void SymbolPool::CreateSymbolToPool(const Object& original) {
  Symbol& symbol = *World::Get().Copy(original, &GetObject()).Get<Symbol>();
  symbol._pool = this;
  symbol.GetObject().SetLocalScale({1, 1, 1});
  _queues.find(symbol.name)->second.waiting.emplace_back(&symbol);
}

bool SymbolPool::Knows(std::string_view symbolName) const {
  int cell = ParseSymbolOffset(symbolName);
  return _queues.contains(TrimName(symbolName)) && cell >= 0 && cell < GetSymbolArea(symbolName).rowSpan;
}

Object* SymbolPool::GetSymbolPrefab(std::string_view symbolName) const {
  auto queue = _queues.find(TrimName(symbolName));
  return queue == _queues.end() ? nullptr : queue->second.original.Get();
}

Symbol* SymbolPool::GetSymbolObject(std::string_view symbolName) {
  if (!Knows(symbolName)) {
    LogError("SymbolPool", "Symbol Not Found: {}", symbolName);
    return nullptr;
  }
  auto queue = _queues.find(TrimName(symbolName));
  std::vector<Ref<Symbol>>& waiting = queue->second.waiting;
  // A symbol that was destroyed while it waited leaves an empty reference. These go first, so that
  // the test for an empty queue counts living symbols and back() can be dereferenced.
  std::erase_if(waiting, [](const Ref<Symbol>& each) { return !each; });
  if (waiting.empty()) CreateSymbolToPool(*queue->second.original);
  Symbol& symbol = *waiting.back();
  waiting.pop_back();
  symbol.GetObject().SetActive(true);
  symbol.RenderEffect("reset");
  return &symbol;
}

void SymbolPool::RetakeSymbol(Symbol& symbol) {
  // Off the reels from here on, so that no reel takes it for one of its own by its column.
  symbol.FirstCol = Symbol::offReel;
  symbol._look.Complete();
  auto queue = _queues.find(symbol.name);
  // The templates were replaced while it lay on a reel, and none has its name now, so there is no
  // queue to go back to.
  if (queue == _queues.end()) return symbol.GetObject().Destroy();
  symbol.GetObject().SetActive(false);
  symbol.GetObject().SetParent(&GetObject(), Object::Keep::LocalPlace);
  symbol.RenderEffect("reset");
  symbol.RenderEffect("clear_floating");
  AddOnce(queue->second.waiting, &symbol);
}

SymbolArea SymbolPool::GetSymbolArea(std::string_view symbolName) const {
  std::string_view name = TrimName(symbolName);
  if (auto area = ParseArea(name)) return *area;
  auto queue = _queues.find(name);
  return {queue == _queues.end() ? 1 : queue->second.length, 1};
}

std::string SymbolPool::GetRandomName(const std::vector<SymbolWeight>& weights) {
  if (_names.empty()) return {};
  if (GenerateSymbolInorder) {
    // The index moves on before it is used: with three names and a start of 0, the names come in
    // the order 1, 2, 0.
    _lastSymbolIndex = (_lastSymbolIndex + 1) % static_cast<int>(_names.size());
    return _names[_lastSymbolIndex];
  }
  auto weightOf = [&](const std::string& name) {
    // Searched from the back, so that the last entry counts when a name is listed twice.
    auto found = std::find_if(weights.rbegin(), weights.rend(),
                              [&](const SymbolWeight& each) { return each.name == name; });
    return found == weights.rend() ? usualWeight : found->weight;
  };
  int64_t sum = 0;
  for (const std::string& name : _names) sum += weightOf(name);
  // Each name owns a stretch as long as its weight. With A 100, B 50 and C unlisted, the sum is
  // 250; a draw of 120 passes A, leaves 20, and falls into B. A weight of 0 is never hit, except
  // that the last name is returned when no stretch is.
  int64_t left = Random::Int(0, sum);
  for (const std::string& name : _names) {
    int weight = weightOf(name);
    if (left < weight) return name;
    left -= weight;
  }
  return _names.back();
}

std::string SymbolPool::FindPlaceholderName(const std::vector<std::string>& exclude) {
  std::vector<std::string> names;
  std::ranges::copy_if(_placeholderNames, std::back_inserter(names), [&](const std::string& name) {
    return std::ranges::find(exclude, name) == exclude.end();
  });
  // Rather than give nothing, it ignores the exclusions, and takes longer symbols where no
  // template has length 1. The name is empty only when the pool has no templates.
  if (names.empty()) {
    LogError("SymbolPool", "every symbol of one cell is excluded: any of them comes");
    names = _placeholderNames.empty() ? _names : _placeholderNames;
  }
  return names.empty() ? "" : names[Random::Int(0, static_cast<int64_t>(names.size()))];
}

float SymbolPool::CellHeight() const { return LocalCellHeight() * GetObject().WorldScale().y; }

}  // namespace tidewheel::legacy
