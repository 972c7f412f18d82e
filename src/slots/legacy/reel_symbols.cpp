// What lies on a reel.
#include <algorithm>

#include "core/sequences.h"
#include "engine/base/log.h"
#include "engine/base/random.h"
#include "slots/legacy/add_once.h"
#include "slots/legacy/reel.h"

namespace tidewheel::legacy {

// The result comes in above what is seen; below it, the strip is filled up.
void Reel::GenerateResult() {
  // With 3 visible rows it starts at row 4 and goes up until no symbol is cut through: if one
  // covers rows 3 to 5, rows 4 and 5 are later sections of it, and the buffer starts at 6.
  int bufferRow = visibleRows + 1;
  while (_map.SectionAt(bufferRow) != 0) ++bufferRow;
  for (int row = bufferRow; row <= _map.LastRow(); ++row) DestroySymbol(row);
  // Each reel has cleared its own rows before any places its result, so a wide symbol finds the
  // neighbours' rows free.
  GoOnInStep(ReelLocker::Occasion::Result, [this, bufferRow] { PlaceResult(bufferRow); });
  _hasPlacedResult = true;
}

void Reel::PlaceResult(int bufferRow) {
  if (static_cast<int>(_result.size()) < visibleRows) {
    LogWarning("Reel", "reel {} has a result of {} rows", index, _result.size());
  }
  for (size_t i = 0; i < _result.size(); ++i) {
    // With a birth row of 4, entry 0 goes to row 4 and entry 2 to row 6; the remaining steps then
    // bring them to rows 0 and 2.
    TryPlaceSymbol(_birthRow + static_cast<int>(i), KnownName(_result[i]), true);
  }
  // Also what the result has left open.
  for (int row = _birthRow + visibleRows - 1; row >= bufferRow; --row) {
    if (_map.IsFree(row)) TryPlaceSymbol(row, GeneratePlaceholderName(), false);
  }
}

std::string Reel::KnownName(const std::string& name) {
  bool isKnown = symbolPool->Knows(name);
  // A symbol wider than one column has to be entered in the neighbours' maps, which only the
  // locker can do; without one, a placeholder takes its place.
  if (isKnown && (locker || symbolPool->GetSymbolArea(name).colSpan == 1)) return name;
  LogError("Reel", "reel {} is to show \"{}\", which {}", index, name,
           isKnown ? "needs a locker" : "is no symbol");
  return GeneratePlaceholderName();
}

void Reel::RenderInitial(const std::vector<std::string>& symbols) {
  // The given names go first, as the fillers below only get rows that are still free. This expects
  // an empty reel, which Reset sees to.
  for (size_t row = 0; row < symbols.size(); ++row) {
    TryPlaceSymbol(static_cast<int>(row), KnownName(symbols[row]), true);
  }
  for (int row = -1; row >= _map.FirstRow(); --row) TryPlaceSymbol(row, GeneratePlaceholderName(), false);
  for (int row = 0; row <= _birthRow; ++row) {
    if (_map.IsFree(row)) TryPlaceSymbol(row, GenerateRandomSymbolName(row), true);
  }
}

void Reel::Reset(const std::vector<std::string>& symbols) {
  Clear();
  RenderInitial(symbols);
}

void Reel::Clear() {
  for (Symbol* each : _map.Symbols()) DestroySymbol(*each);
}

void Reel::BornRandomSymbol(int row) {
  // A range of 2 to 3 that yields 3 gives three births in a row the same name; a name without a
  // range comes once. A birth counts even where TryPlaceSymbol finds no room.
  if (_blockSize < 1) {
    _bornSymbolName = GenerateRandomSymbolName(row);
    auto range = std::ranges::find(symbolBlockSizeSetup, _bornSymbolName, &SymbolBlockSizeRange::name);
    _blockSize =
        range == symbolBlockSizeSetup.end() ? 1 : static_cast<int>(Random::Int(range->min, range->max));
  }
  --_blockSize;
  TryPlaceSymbol(row, _bornSymbolName, true);
}

std::string Reel::GenerateRandomSymbolName(int row) {
  std::string name = symbolPool->GetRandomName(symbolWeightSetup);
  return AreaAvailable(row, name) ? name : symbolPool->FindPlaceholderName(ExcludedSymbols());
}

std::string Reel::GeneratePlaceholderName() { return symbolPool->FindPlaceholderName(ExcludedSymbols()); }

std::vector<std::string> Reel::ExcludedSymbols() const {
  std::vector<std::string> names;
  for (const SymbolWeight& each : symbolWeightSetup) {
    if (each.weight == 0) names.push_back(each.name);
  }
  return names;
}

void Reel::DisableSymbols(const std::vector<std::string>& symbols) {
  for (const std::string& name : symbols) {
    // One entry for the name is left, with weight 0. Its former weight is lost, and EnableSymbols
    // only takes the entry away again.
    std::erase_if(symbolWeightSetup, [&](const SymbolWeight& each) { return each.name == name; });
    symbolWeightSetup.push_back({name, 0});
  }
}

void Reel::EnableSymbols(const std::vector<std::string>& symbols) {
  std::erase_if(symbolWeightSetup, [&](const SymbolWeight& each) {
    return each.weight == 0 && std::ranges::find(symbols, each.name) != symbols.end();
  });
}

bool Reel::AreaAvailable(int firstRow, std::string_view name) const {
  SymbolArea area = symbolPool->GetSymbolArea(name);
  if (area.colSpan == 1) return _map.IsFree(firstRow, area.rowSpan);
  return locker && locker->AreaAvailable(index, area.colSpan, firstRow, area.rowSpan);
}

Symbol* Reel::TryPlaceSymbol(int row, std::string_view name, bool append) {
  int firstRow = GetFirstRow(row, name);
  // Room is checked before the pool is asked, so a refused place takes no symbol out of it.
  if (row > _map.LastRow() || !AreaAvailable(firstRow, name)) return nullptr;
  Symbol* symbol = symbolPool->GetSymbolObject(name);
  if (!symbol) return nullptr;
  // DestroySymbol and UpdateReference rely on these two to find its rows and the reel that counts
  // it down.
  symbol->FirstRow = firstRow;
  symbol->FirstCol = index;
  if (locker) {
    locker->OccupyArea(index, firstRow, *symbol);
  } else {
    _map.OccupyArea(firstRow, *symbol, symbolPool->GetSymbolArea(name).rowSpan);
  }
  symbol->GetObject().SetParent(movable.Get(), Object::Keep::LocalPlace);
  PlaceAt(*symbol, static_cast<float>(firstRow));
  if (append) symbol->GetObject().SetIndex(0);
  symbol->PlaceToReel(_previousSymbol.Get());
  _previousSymbol = symbol;
  return symbol;
}

void Reel::PlaceAt(Symbol& symbol, float row) {
  symbol.GetObject().SetLocalScale({1, 1, 1});
  // Measured from the reel and not from the moving strip, so a row keeps its place however far the
  // strip has come. The strip has to stand on a whole cell when a symbol joins it.
  symbol.GetObject().SetPosition(GetObject().PointToWorld({0, row * symbolPool->LocalCellHeight(), 0}));
}

void Reel::DestroySymbol(int row) {
  if (Symbol* symbol = _map.At(row)) DestroySymbol(*symbol);
}

void Reel::DestroySymbol(Symbol& symbol) {
  // Freed first, while the symbol still tells which rows it holds.
  _map.FreeArea(symbol.FirstRow, symbol.Length());
  symbolPool->RetakeSymbol(symbol);
}

// Everything lies so many rows lower. A symbol that covers several reels is counted down by the one that has
// placed it; the others only follow.
void Reel::UpdateReference(int offset) {
  std::vector<Symbol*> symbols = _map.Symbols();
  // All are taken out before one is put back: with an offset of 1, a symbol from row 3 moves to
  // row 2, which its neighbour held. The objects aren't touched, as the strip itself has already
  // moved.
  _map.FreeAll();
  for (Symbol* each : symbols) {
    if (each->FirstCol == index) each->FirstRow -= offset;
    _map.OccupyArea(each->FirstRow, *each, each->Length());
  }
}

std::vector<Symbol*> Reel::GetSymbols(const std::vector<int>& rows) const {
  std::vector<Symbol*> found;
  for (int row : rows) {
    if (Symbol* symbol = _map.At(row)) AddOnce(found, symbol);
  }
  return found;
}

std::vector<std::string> Reel::GetInitialData() const {
  std::vector<std::string> names;
  for (int row = 0; Symbol* symbol = _map.At(row); ++row) {
    int section = _map.SectionAt(row);
    names.push_back(symbol->Name() + (section == 0 ? "" : "_" + std::to_string(section)));
  }
  return names;
}

void Reel::DropSymbols(const std::vector<int>& rows) {
  std::vector<Symbol*> vanishing = GetSymbols(rows);
  if (vanishing.empty()) return;
  std::vector<Symbol*> falling = _map.Symbols(vanishing.front()->FirstRow, _map.LastRow());
  std::erase_if(falling, [&](Symbol* each) { return std::ranges::find(vanishing, each) != vanishing.end(); });
  // If rows 0 and 2 vanish from single symbols on rows 0 to 4, the one on row 1 falls by 1, those
  // on rows 3 and 4 fall by 2, and the most is 2.
  int most = 0;
  for (Symbol* each : falling) {
    each->StepsToDrop = 0;
    for (Symbol* gone : vanishing) {
      if (gone->FirstRow < each->FirstRow) each->StepsToDrop += gone->Length();
    }
    most = std::max(most, each->StepsToDrop);
  }
  for (Symbol* each : vanishing) DestroySymbol(*each);
  // New rows can overlap old ones, so all are freed before any is occupied.
  for (Symbol* each : falling) _map.FreeArea(each->FirstRow, each->Length());
  for (Symbol* each : falling) {
    each->Drop();
    each->FirstRow -= each->StepsToDrop;
    _map.OccupyArea(each->FirstRow, *each, each->Length());
  }
  core::Delay(StepTime() * static_cast<float>(most),
              {*this, [this, most] {
                 // With a birth row of 4 and a longest fall of 2, rows 2 to 4 are tried; where a
                 // fallen symbol already lies, nothing is placed.
                 for (int row = _birthRow - most; row <= _birthRow; ++row) {
                   TryPlaceSymbol(row, GenerateRandomSymbolName(row), true);
                 }
               }});
}

// -- Over the strip

Symbol* Reel::PlaceFloatingSymbol(int row, std::string name) {
  // Takes over the section that lies beneath: above section 1 the name gets "_1". The floating
  // symbol isn't entered in the map, so the strip can go on turning under it.
  if (int section = _map.SectionAt(row)) name += "_" + std::to_string(section);
  Symbol* symbol = symbolPool->GetSymbolObject(name);
  if (!symbol) return nullptr;
  symbol->FirstRow = GetFirstRow(row, name);
  symbol->FirstCol = index;
  symbol->GetObject().SetParent(floating.Get(), Object::Keep::LocalPlace);
  PlaceAt(*symbol, static_cast<float>(symbol->FirstRow) - (halfGridMore ? 0.5f : 0));
  symbol->SetFloatingBgActive(true);
  for (StickyEffect* each : symbol->GetObject().GetAll<StickyEffect>()) each->RenderStickyEffect();
  return symbol;
}

Vector3 Reel::CellCenter(int row) const {
  return GetObject().PointToWorld({0, (static_cast<float>(row) + 0.5f) * symbolPool->LocalCellHeight(), 0});
}

void Reel::SetIsExpected(bool isExpected) {
  if (expectation) expectation->SetActive(isExpected);
}

void Reel::ClearFloating(bool hiddenToo) {
  if (!floating) return;
  for (Symbol* each : floating->GetAllInChildren<Symbol>(hiddenToo)) {
    // Turned off before the symbol goes back to the pool, from which the strip takes its symbols
    // too.
    each->SetFloatingBgActive(false);
    symbolPool->RetakeSymbol(*each);
  }
}

void Reel::RenderCellEffect(int row, std::string_view name, double duration) {
  if (row < 0 || row >= static_cast<int>(_cellEffects.size())) {
    LogWarning("Reel", "reel {} has no effects on row {}", index, row);
    return;
  }
  _cellEffects[row]->Render(name, duration);
}

}  // namespace tidewheel::legacy
