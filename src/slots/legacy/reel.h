#pragma once

#include "slots/legacy/symbol_pool.h"

namespace tidewheel::legacy {

class CellEffect;
class ReelLocker;

// One column of a machine: a strip that moves a cell at a time, and lands on its result.
class Reel : public Component {
 public:
  int Index() const { return index; }
  int VisibleRows() const { return visibleRows; }
  ReelLocker* Locker() const;
  SymbolPool& Pool() const { return *symbolPool; }

  // What it lands on, the lowest row first. Set before it stops.
  void SetResult(std::vector<std::string> result);
  bool HasResult() const;
  virtual void Spin();  // nothing while it spins
  void Stop();          // nothing while it stands
  void Snap();          // jumps to the result with the next step
  bool IsSpinning() const { return _spinning; }

  // It has landed: for those who stay, and for the next time only.
  SceneEvent<> onSpinFinished;
  // Runs once, 0.3 s after it has landed. Others stay subscribed.
  void OnceSpinFinished(Handler<void()> callback);
  Signal OnRenderFinalMove;  // it begins to land

  // What it shows before the first spin.
  void RenderInitial(const std::vector<std::string>& symbols);
  void Reset(const std::vector<std::string>& symbols);
  void Clear();
  // Forgets the symbols without taking them away.
  void ClearSymbols();

  // Of a row; none. A tall symbol is listed once.
  Symbol* GetSymbol(int row) const;
  std::vector<Symbol*> GetSymbols(int firstRow, int lastRow) const;
  std::vector<Symbol*> GetSymbols(const std::vector<int>& rows) const;
  Symbol* TryPlaceSymbol(int row, std::string_view name, bool append);
  void DestroySymbol(int row);
  // Over the strip, which moves below it, until ClearFloating.
  virtual Symbol* PlaceFloatingSymbol(int row, std::string name);
  void ClearFloating(bool includeInactive = false);

  void SetSymbolWeights(std::vector<SymbolWeight> weights);
  void DisableSymbols(const std::vector<std::string>& symbols);
  void EnableSymbols(const std::vector<std::string>& symbols);
  void EnableAllSymbols();

  void RenderWinningFrame(int row);
  void RenderCellEffect(int row, std::string_view name, float duration);
  // Takes these rows away, and what lies above falls.
  void DropSymbols(const std::vector<int>& rows);
  virtual void MoveSteps(int steps, float stepTime);

  bool halfGridMore = false;  // it lands half a cell lower
  std::string StopSound = "reel_stop";

 private:
  int index = 0, visibleRows = 3, dropRows = 0;
  Ref<SymbolPool> symbolPool;
  Ref<Object> movable, floating;
  bool _spinning = false;

  BOOST_DESCRIBE_CLASS(Reel, (Component), (), (),
                       (onSpinFinished, index, visibleRows, dropRows, symbolPool, movable, floating))
};

}  // namespace tidewheel::legacy
