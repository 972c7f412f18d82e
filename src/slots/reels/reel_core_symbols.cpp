// What lies on a reel.
#include <algorithm>

#include "core/scene/sequences.h"
#include "engine/base/log.h"
#include "engine/base/random.h"
#include "engine/object/world.h"
#include "slots/reels/add_once.h"
#include "slots/reels/reel_core.h"

namespace tidewheel::slots {

// -- Results

// They come in above what is seen; below them, the strips are filled up. All make room before any places its
// own, which may reach into the next.
void ReelCore::GenerateResult(const Reels& reels) {
  // Symbols() returns a list of its own, so the map can change while it is walked.
  for (ReelCore* reel : reels) {
    for (SymbolCore* each : reel->_map.Symbols()) {
      if (each->FirstRow > reel->visibleRows) reel->DestroySymbol(*each);
    }
  }
  // The result starts as many rows up as there are steps to go: with 20 steps, its first name goes
  // to row 20.
  const int steps = reels.front()->_birthRow;
  for (ReelCore* each : reels) {
    each->PlaceResult(steps, each->_result.size());
    // Comes after the result: "wild_2" on row 20 begins on row 18, and needs the rows between
    // free.
    each->FillWithPlaceholders(steps - 1, each->visibleRows + 1);
  }
  // AreaAvailable compares _motion between reels, so it changes after the last placement.
  for (ReelCore* each : reels) each->_motion.remainingSteps = steps;
}

void ReelCore::PlaceResult(int firstRow, size_t most) {
  if (std::ssize(_result) < visibleRows) {
    LogWarning("Reel", "reel {} has a result of {} rows", index, _result.size());
  }
  for (size_t i = 0; i < std::min(most, _result.size()); ++i) {
    // The first cell met of a tall symbol places the whole of it. For its other cells
    // TryPlaceSymbol finds the area taken and does nothing.
    TryPlaceSymbol(firstRow + static_cast<int>(i), KnownName(_result[i]), true);
  }
  FillWithPlaceholders(firstRow + visibleRows - 1, firstRow);
}

std::string ReelCore::KnownName(const std::string& name) {
  bool isKnown = symbolPool->Knows(name);
  // Without a locker, Covered gives a single reel and AreaAvailable would refuse a wide symbol.
  // Knows also turns down a cell that the symbol lacks, such as "wild_3" of three rows.
  if (isKnown && (locker || symbolPool->GetSymbolArea(name).colSpan == 1)) return name;
  LogError("Reel", "reel {} is to show \"{}\", which {}", index, name,
           isKnown ? "needs a locker" : "is no symbol");
  return GeneratePlaceholderName();
}

void ReelCore::RenderInitial(const std::vector<std::string>& symbols) {
  for (size_t row = 0; row < symbols.size(); ++row) {
    TryPlaceSymbol(static_cast<int>(row), KnownName(symbols[row]), true);
  }
  // After the given symbols, since a tall one among them may begin below row 0.
  FillWithPlaceholders(-1, _map.FirstRow());
  for (int row = 0; row <= _birthRow; ++row) {
    // Looked up anew for each row, since a tall symbol from an earlier pass may have taken it.
    if (!_map.IsFree(row)) continue;
    std::string name = GenerateRandomSymbolName(row);
    // A wide one could take the room of what the next reel is to show.
    TryPlaceSymbol(row, symbolPool->GetSymbolArea(name).colSpan == 1 ? name : GeneratePlaceholderName(),
                   true);
  }
}

// Goes up from row 0 to the first empty cell or the end of the map, not just to visibleRows. A
// symbol of three rows that begins on row -1 gives "wild_1" and "wild_2", which RenderInitial can
// place again.
std::vector<std::string> ReelCore::GetInitialData() const {
  std::vector<std::string> names;
  for (int row = 0; SymbolCore* symbol = _map.At(row); ++row) {
    int section = _map.SectionAt(row);
    names.push_back(symbol->Name() + (section == 0 ? "" : "_" + std::to_string(section)));
  }
  return names;
}

// -- Random symbols

void ReelCore::BornRandomSymbol(int row) {
  // A drawn name is kept for a block of calls. With a size of 3, this call and the next two use
  // it, then a new one is drawn. A size of 0 still gives one call.
  if (_blockSize < 1) {
    _bornSymbolName = GenerateRandomSymbolName(row);
    auto range = std::ranges::find(symbolBlockSizeSetup, _bornSymbolName, &SymbolBlockSizeRange::name);
    _blockSize =
        range == symbolBlockSizeSetup.end() ? 1 : static_cast<int>(Random::Int(range->min, range->max));
  }
  --_blockSize;
  // The block counts down even if nothing could be placed. The placeholder comes only if the row
  // itself is free, not if a tall symbol already lies there.
  if (!TryPlaceSymbol(row, _bornSymbolName, true)) FillWithPlaceholders(row, row);
}

std::string ReelCore::GenerateRandomSymbolName(int row) {
  std::string name = symbolPool->GetRandomName(symbolWeightSetup);
  // A name too tall or too wide for this place, or whose reels don't move alike, gives way to a
  // placeholder.
  return AreaAvailable(row, name) ? name : symbolPool->FindPlaceholderName(ExcludedSymbols());
}

std::string ReelCore::GeneratePlaceholderName() { return symbolPool->FindPlaceholderName(ExcludedSymbols()); }

void ReelCore::FillWithPlaceholders(int highestRow, int lowestRow) {
  for (int row = highestRow; row >= lowestRow; --row) {
    // Goes down without append, so these keep the index that SetParent gives them, while symbols
    // placed with append go to index 0.
    if (_map.IsFree(row)) TryPlaceSymbol(row, GeneratePlaceholderName(), false);
  }
}

std::vector<std::string> ReelCore::ExcludedSymbols() const {
  std::vector<std::string> names;
  for (const SymbolWeight& each : symbolWeightSetup) {
    if (each.weight == 0) names.push_back(each.name);
  }
  return names;
}

void ReelCore::DisableSymbols(const std::vector<std::string>& symbols) {
  for (const std::string& name : symbols) {
    // One entry per name is left, and it outweighs the pool's own weight. A weight set here before
    // is lost.
    std::erase_if(symbolWeightSetup, [&](const SymbolWeight& each) { return each.name == name; });
    symbolWeightSetup.push_back({name, 0});
  }
}

void ReelCore::EnableSymbols(const std::vector<std::string>& symbols) {
  // Without its entry a symbol has the pool's weight again, not one that this setup had before
  // DisableSymbols.
  std::erase_if(symbolWeightSetup, [&](const SymbolWeight& each) {
    return each.weight == 0 && std::ranges::find(symbols, each.name) != symbols.end();
  });
}

// -- Placing

// Fewer than the symbol is wide, where the locker ends before it does.
ReelCore::Reels ReelCore::Covered(int firstCol, std::string_view name) {
  // One reel, however wide the symbol is.
  if (!locker) return {this};
  Reels reels = locker->Reels();
  const int end = firstCol + symbolPool->GetSymbolArea(name).colSpan;
  std::erase_if(reels, [&](ReelCore* each) { return each->index < firstCol || each->index >= end; });
  return reels;
}

bool ReelCore::AreaAvailable(int firstRow, std::string_view name) {
  const SymbolArea area = symbolPool->GetSymbolArea(name);
  // A symbol three wide on reel 3 of reels 0 to 4 covers two, not three, and is refused. Reels
  // whose _motion differs don't count, as their rows would drift apart.
  return area.colSpan == std::ranges::count_if(Covered(index, name), [&](ReelCore* each) {
           return each->_motion == _motion && each->_map.IsFree(firstRow, area.rowSpan);
         });
}

SymbolCore* ReelCore::TryPlaceSymbol(int row, std::string_view name, bool append) {
  const int firstRow = GetFirstRow(row, name);
  // The map calls rows beyond its end free but keeps nothing there, so a symbol above LastRow
  // would be lost. The pool is asked last, so a refusal leaves nothing to give back.
  if (row > _map.LastRow() || !AreaAvailable(firstRow, name)) return nullptr;
  SymbolCore* symbol = symbolPool->GetSymbolObject(name);
  if (!symbol) return nullptr;
  // Enter reads both, so they are set before it.
  symbol->FirstRow = firstRow;
  symbol->FirstCol = index;
  Enter(*symbol);
  Object& object = symbol->GetObject();
  object.SetParent(movable.Get(), Object::Keep::LocalPlace);
  // With firstRow 5, _travelled 12 and _offset 0, the symbol goes to Along(17) within movable,
  // while the map keeps row 5.
  object.SetLocalPosition(Along(static_cast<float>(firstRow + _travelled + _offset)));
  if (append) object.SetIndex(0);
  Placed(*symbol);
  return symbol;
}

void ReelCore::Enter(SymbolCore& symbol) {
  for (ReelCore* each : Covered(symbol.FirstCol, symbol.Name())) {
    each->_map.OccupyArea(symbol.FirstRow, symbol, symbol.Length());
  }
}

void ReelCore::TakeOut(SymbolCore& symbol) {
  // Goes by the symbol and not by its FirstRow, which CloseGaps has already changed by then.
  for (ReelCore* each : Neighbours()) each->_map.Free(symbol);
}

void ReelCore::DestroySymbol(int row) {
  if (SymbolCore* symbol = _map.At(row)) DestroySymbol(*symbol);
}

void ReelCore::DestroySymbol(SymbolCore& symbol) {
  TakeOut(symbol);
  symbolPool->RetakeSymbol(symbol);
}

void ReelCore::Clear() {
  for (SymbolCore* each : _map.Symbols()) DestroySymbol(*each);
  if (IsSpinning() || !symbolPool) return;
  // TryPlaceSymbol adds _offset to a symbol's position, so it is cleared before the strip is
  // placed.
  _offset = 0;
  PlaceStrip(0);
}

// Into symbols of one cell: the reels that it covers part company.
void ReelCore::BreakUp(SymbolCore& symbol) {
  // Read before DestroySymbol, since RetakeSymbol sets FirstCol to offReel and Covered would then
  // find other reels or none.
  const Reels covered = Covered(symbol.FirstCol, symbol.Name());
  const int lowest = symbol.FirstRow, highest = lowest + symbol.Length() - 1;
  DestroySymbol(symbol);
  // Stops at the map's first row: a symbol placed below it would be in no map. Three rows from row
  // -3, on a map from -2, give placeholders on -1 and -2.
  for (ReelCore* each : covered) each->FillWithPlaceholders(highest, std::max(lowest, each->_map.FirstRow()));
}

std::vector<SymbolCore*> ReelCore::SymbolsOn(const Reels& reels) {
  std::vector<SymbolCore*> found;
  for (ReelCore* reel : reels) {
    for (SymbolCore* each : reel->_map.Symbols()) AddOnce(found, each);
  }
  return found;
}

// -- Cascades

void ReelCore::DropSymbols(const std::vector<int>& rows) {
  for (int row : rows) {
    SymbolCore* symbol = _map.At(row);
    if (!symbol) continue;
    // The gap begins at the symbol's lowest row, even if a higher cell was named, and on all the
    // reels it covers. A second row of the same symbol finds the cell empty.
    for (ReelCore* each : Covered(symbol->FirstCol, symbol->Name())) {
      each->_gap = std::min(each->_gap.value_or(symbol->FirstRow), symbol->FirstRow);
    }
    DestroySymbol(*symbol);
  }
  // With a locker, the delay lets other reels mark their gaps first, so that wide symbols fall
  // with all of them known.
  locker ? core::Delay(0, {*this, [this] { CloseGaps(); }}) : CloseGaps();
}

// Each symbol falls until it meets one, on any of the reels that it covers. Then new ones follow.
void ReelCore::CloseGaps() {
  // Another reel's CloseGaps has dealt with this one and taken its gap.
  if (!_gap) return;
  const Reels reels = Neighbours();
  std::vector<SymbolCore*> symbols = SymbolsOn(reels);
  // Lowest first, so that those above find the rows that it has left.
  std::ranges::stable_sort(symbols, {}, &SymbolCore::FirstRow);
  int most = 0;
  for (SymbolCore* symbol : symbols) {
    const Reels covered = Covered(symbol->FirstCol, symbol->Name());
    int row = symbol->FirstRow;
    // A symbol falls no lower than the gap's first row; without that limit it would fall on
    // through the free rows beyond the map. A reel without a gap holds a wide symbol up. The empty
    // check matters because all_of is true for no reels, and the loop would not end.
    auto hasRoomBelow = [&](ReelCore* each) {
      return each->_gap && row > *each->_gap && each->_map.IsFree(row - 1);
    };
    while (!covered.empty() && std::ranges::all_of(covered, hasRoomBelow)) --row;
    // From row 5 to row 2 makes 3 cells.
    const int cells = std::exchange(symbol->FirstRow, row) - row;
    if (cells == 0) continue;
    // Out before in: the old and new rows of a tall symbol can overlap, and TakeOut would clear
    // both.
    TakeOut(*symbol);
    Enter(*symbol);
    // Drop does nothing while an earlier fall runs, so that one is brought to its end first.
    symbol->CompleteDrop();
    symbol->Drop(static_cast<float>(cells), Axis());
    most = std::max(most, cells);
  }
  for (ReelCore* reel : reels) {
    // Taken now, so that rows dropped during the delay start a new gap.
    const std::optional<int> gap = std::exchange(reel->_gap, {});
    if (!gap) continue;
    auto refill = [reel, lowest = *gap] {
      for (int row = lowest; row <= reel->_birthRow; ++row) {
        if (reel->_map.IsFree(row)) reel->TryPlaceSymbol(row, reel->GenerateRandomSymbolName(row), true);
      }
    };
    // The wait follows the longest fall on any of the reels, so they are refilled together.
    core::Delay(_stepTime * static_cast<float>(most), {*reel, refill});
  }
}

// -- Over the strip

Vector3 ReelCore::CellCenter(int row) const {
  return GetObject().PointToWorld(Along(static_cast<float>(row) + (halfGridMore ? 0 : 0.5f)));
}

SymbolCore* ReelCore::PlaceFloating(int row, std::string_view name) {
  SymbolCore* symbol = symbolPool->GetSymbolObject(name);
  if (!symbol) return nullptr;
  // Not entered in the map, so it takes no row from the strip. ClearFloating gives it back to the
  // pool.
  symbol->FirstRow = GetFirstRow(row, name);
  symbol->FirstCol = index;
  const float height = static_cast<float>(symbol->FirstRow) - (halfGridMore ? 0.5f : 0);
  symbol->GetObject().SetParent(floating.Get(), Object::Keep::LocalPlace);
  symbol->GetObject().SetPosition(GetObject().PointToWorld(Along(height)));
  symbol->SetFloatingBgActive(true);
  return symbol;
}

void ReelCore::ClearFloating(bool hiddenToo) {
  if (!floating) return;
  for (SymbolCore* each : floating->GetAllInChildren<SymbolCore>(hiddenToo)) symbolPool->RetakeSymbol(*each);
}

std::vector<Ref<Object>> ReelCore::CopyToCells(const Object& original, float height) {
  std::vector<Ref<Object>> copies;
  for (int row = 0; floating && row < visibleRows; ++row) {
    Object& copy = World::Get().Copy(original, floating.Get());
    // Along counts from the reel, so floating's own place is taken off.
    copy.SetLocalPosition(Along(static_cast<float>(row) + height) - floating->LocalPosition());
    copy.SetActive(true);
    copies.emplace_back(&copy);
  }
  return copies;
}

}  // namespace tidewheel::slots
