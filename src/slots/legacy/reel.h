#pragma once

#include "slots/legacy/cell_effect.h"
#include "slots/legacy/reel_locker.h"
#include "slots/legacy/reel_map.h"
#include "slots/legacy/symbol_pool.h"

namespace tidewheel::legacy {

// One column of a machine: a strip of symbols that moves down, and lands on its result. Its place is the
// lower edge of row 0, the lowest that is seen.
class Reel : public Component {
 public:
  int Index() const { return index; }
  void SetIndex(int value) { index = value; }  // before it is created
  int VisibleRows() const { return visibleRows; }
  ReelMap& Map() { return _map; }
  ReelLocker* Locker() const { return locker.Get(); }
  SymbolPool& Pool() const { return *symbolPool; }
  // Other symbols, and other neighbours to keep in step with, or none. Empties the reel.
  void Change(SymbolPool& pool, ReelLocker* group);

  virtual void Spin();  // nothing while it spins
  // What it lands on, the lowest row first. Unknown names and missing ones become other symbols.
  void SetResult(std::vector<std::string> result) { _result = std::move(result); }
  void Stop() { _isStopping = _isSpinning; }
  // Jumps to the result, after the step that is under way.
  void Snap() { _isSnapping = _isSpinning; }
  bool IsSpinning() const { return _isSpinning; }
  // It spins, and neither lands nor jumps to its result.
  bool IsTurning() const { return _isSpinning && !_isSnapping && (!_hasPlacedResult || _remainingSteps > 0); }
  const std::vector<std::string>& Result() const { return _result; }

  Signal OnRenderFinalMove;  // it begins to land
  SceneEvent<> onSpinFinished;
  // Once, 0.3 s after it has landed next.
  void OnceSpinFinished(Handler<void()> callback);

  // What it shows at rest, from row 0 up.
  void RenderInitial(const std::vector<std::string>& symbols);
  void Reset(const std::vector<std::string>& symbols);
  void Clear();

  Vector3 CellCenter(int row) const;  // in the world
  // None on an empty row. Those that cover several rows are there once.
  Symbol* GetSymbol(int row) const { return _map.At(row); }
  std::vector<Symbol*> GetSymbols(int firstRow, int lastRow) const { return _map.Symbols(firstRow, lastRow); }
  std::vector<Symbol*> GetSymbols(const std::vector<int>& rows) const;
  std::vector<std::string> GetInitialData() const;  // names as RenderInitial takes them

  // None where there is no room. `append` puts it below the others.
  Symbol* TryPlaceSymbol(int row, std::string_view name, bool append);
  void DestroySymbol(int row);
  void DestroySymbol(Symbol& symbol);
  // Takes these rows away, the lowest first, and lets what lies above fall.
  void DropSymbols(const std::vector<int>& rows);

  // That this reel may bring what the player hopes for.
  void SetIsExpected(bool isExpected);

  // Over the strip, which turns beneath it, until ClearFloating.
  virtual Symbol* PlaceFloatingSymbol(int row, std::string name);
  void ClearFloating(bool hiddenToo = false);
  void RenderWinningFrame(int row) { RenderCellEffect(row, "frame", 9999); }
  void RenderCellEffect(int row, std::string_view name, double duration);

  // For the random symbols. One without weight doesn't come at all.
  void SetSymbolWeights(std::vector<SymbolWeight> weights) { symbolWeightSetup = std::move(weights); }
  void DisableSymbols(const std::vector<std::string>& symbols);
  void EnableSymbols(const std::vector<std::string>& symbols);
  void EnableAllSymbols() { symbolWeightSetup.clear(); }
  void SetSymbolBlockSize(std::vector<SymbolBlockSizeRange> sizes) {
    symbolBlockSizeSetup = std::move(sizes);
  }

  // Seconds for a cell; at first the pool's.
  float StepTime() const { return _stepTime; }
  void SetStepTime(float seconds) { _stepTime = seconds; }

  // Nudges the strip; the next spin puts it back.
  virtual void MoveSteps(int steps, float stepTime);

  bool halfGridMore = false;  // it lands half a cell lower
  std::string StopSound = "reel_stop";

 protected:
  virtual void Move();  // on, by at least a cell
  virtual void SnapMove();
  virtual void RenderFinalMove();  // ends with FinishSpin
  void FinishSpin();
  virtual std::string GeneratePlaceholderName();

 private:
  void Created() override;
  void Update() override;
  void SetUp();
  void OnStep();
  // With the neighbours, when there is a locker: once they are ready too.
  void GoOnInStep(ReelLocker::Occasion occasion, std::function<void()> goOn);
  void SetupCellEffects();
  void PlaceStrip(float cells);
  void SetBlur(float cells);
  void DoStepWork();
  void GenerateResult();
  void PlaceResult(int bufferRow);
  void BornRandomSymbol(int row);
  std::string GenerateRandomSymbolName(int row);
  std::string KnownName(const std::string& name);
  bool AreaAvailable(int firstRow, std::string_view name) const;
  void UpdateReference(int offset);
  void PlaceAt(Symbol& symbol, float row);
  void Settle();
  std::vector<std::string> ExcludedSymbols() const;

  int index = 0, visibleRows = 3, dropRows = 0;
  Ref<SymbolPool> symbolPool;     // none: the nearest one
  Ref<Object> movable, floating;  // the strip, and what lies over it
  Ref<Object> expectation;        // seen while the player holds his breath for this reel
  Ref<ReelLocker> locker;
  std::vector<SymbolWeight> symbolWeightSetup;
  std::vector<SymbolBlockSizeRange> symbolBlockSizeSetup;

  ReelMap _map;
  int _birthRow = 0;  // where new symbols come in
  float _stepTime = 0;
  std::vector<std::string> _result;
  bool _isSpinning = false, _isStopping = false, _isSnapping = false, _hasPlacedResult = false;
  bool _isRolling = false;  // at full speed
  float _rolled = 0;        // of the present cell
  float _stripHeight = 0;   // where the strip was when that began
  int _remainingSteps = 0;
  int _offset = 0;  // cells that it was nudged by
  std::string _bornSymbolName;
  int _blockSize = 0;  // left of the present run
  Vector3 _origin;     // of the strip
  std::vector<Ref<CellEffect>> _cellEffects;
  Ref<Symbol> _previousSymbol;

  BOOST_DESCRIBE_CLASS(Reel, (Component), (), (),
                       (onSpinFinished, index, visibleRows, dropRows, symbolPool, movable, floating,
                        expectation, locker, symbolWeightSetup, symbolBlockSizeSetup))
};

}  // namespace tidewheel::legacy
