#pragma once

#include <optional>

#include "engine/tween/sequence.h"
#include "slots/reels/reel_locker.h"
#include "slots/reels/reel_map.h"
#include "slots/reels/symbol_pool_core.h"

namespace tidewheel::slots {

// How many of a symbol come in a row among the random ones: from min up to, but not including, max.
struct SymbolBlockSizeRange {
  std::string name;
  int min = 1, max = 2;
};
BOOST_DESCRIBE_STRUCT(SymbolBlockSizeRange, (), (name, min, max))

// One column of a machine: a strip of symbols that moves towards row 0, and lands on its result. Its place is
// the lower edge of that row, the lowest that is seen. Which way it runs, how it sets off and how it lands is
// up to the kind of reel.
class ReelCore : public Component {
 public:
  int Index() const { return index; }
  void SetIndex(int value) { index = value; }  // before anything lies on it
  int VisibleRows() const { return visibleRows; }
  void SetVisibleRows(int rows) { visibleRows = rows; }  // before it is created
  float LocalCellHeight();                               // of its pool; also before
  int BirthRow() const { return _birthRow; }             // where new symbols come in
  ReelMap& Map() { return _map; }
  const ReelMap& Map() const { return _map; }
  ReelLocker* Locker() const { return locker.Get(); }
  // Other symbols, and other neighbours to keep in step with, or none. Empties the reel.
  void Change(SymbolPoolCore& pool, ReelLocker* group);

  // -- Turning

  virtual void Spin();  // nothing while it spins
  // What it lands on, the lowest row first. Unknown names and missing ones become other symbols.
  virtual void SetResult(std::vector<std::string> result) { _result = std::move(result); }
  const std::vector<std::string>& Result() const { return _result; }
  // After the step that is under way, it rolls on to the result, or jumps there. Nothing while it rests.
  virtual void Stop();
  virtual void Snap();
  bool IsSpinning() const { return _motion.phase != Phase::Resting; }
  // It spins, and neither lands nor jumps to its result.
  bool IsTurning() const { return IsSpinning() && _motion.phase != Phase::Landing && !_motion.isSnapping; }

  // Seconds for a cell; at first the pool's.
  float StepTime() const { return _stepTime; }
  void SetStepTime(float seconds) { _stepTime = seconds; }
  // Nudges the strip; the next spin puts it back.
  virtual void MoveSteps(int steps, float stepTime);
  int NudgedBy() const { return _offset; }  // cells, downwards

  bool halfGridMore = false;  // it lands half a cell lower

  // -- What lies on it

  // What it shows at rest, from row 0 up. Rows that are taken stay as they are.
  virtual void RenderInitial(const std::vector<std::string>& symbols);
  void Clear();
  std::vector<std::string> GetInitialData() const;  // names as RenderInitial takes them
  Vector3 CellCenter(int row) const;                // in the world

  // None where there is no room. `append` puts it below the others.
  SymbolCore* TryPlaceSymbol(int row, std::string_view name, bool append);
  void DestroySymbol(int row);
  void DestroySymbol(SymbolCore& symbol);
  // Takes the symbols of these rows away, and lets what lies above fall. The reels of a locker fall together,
  // in the next frame: by then, each has lost what it is to lose.
  virtual void DropSymbols(const std::vector<int>& rows);
  void ClearFloating(bool hiddenToo = false);

  // For the random symbols. One without weight doesn't come at all.
  void SetSymbolWeights(std::vector<SymbolWeight> weights) { symbolWeightSetup = std::move(weights); }
  void DisableSymbols(const std::vector<std::string>& symbols);
  void EnableSymbols(const std::vector<std::string>& symbols);
  void EnableAllSymbols() { symbolWeightSetup.clear(); }
  void SetSymbolBlockSize(std::vector<SymbolBlockSizeRange> sizes) {
    symbolBlockSizeSetup = std::move(sizes);
  }

 protected:
  using Reels = std::vector<ReelCore*>;

  void Created() override;
  virtual void Initialize();  // for its pool, at first and after a change

  // Where the higher rows lie.
  virtual Vector3 Axis() const { return {0, 1, 0}; }
  Vector3 Along(float cells) const { return Axis() * (cells * symbolPool->LocalCellHeight()); }

  // The course of a spin: SetOff comes to Move, which is called for each step; that, or SnapMove, comes to
  // RenderFinalMove, which ends with FinishSpin.
  virtual void SetOff() { Move(); }
  virtual void Move();
  virtual void SnapMove();
  virtual void RenderFinalMove() = 0;
  virtual void FinishSpin();
  void Land();  // calls RenderFinalMove
  bool IsSnapping() const { return _motion.isSnapping; }
  // Those that it moves with, itself included, from left to right.
  Reels InStep();
  // For setting off and landing: the strip moves on by so many cells; and the two legs of the usual bounce.
  Tween MoveStrip(float cells, double seconds);
  Tween Overshoot() { return MoveStrip(halfGridMore ? 1 : 0.5f, 0.2).SetEase(Ease::OutSine); }
  Tween SwingBack() { return MoveStrip(-0.5f, 0.2).SetEase(Ease::InOutSine); }

  const std::vector<SymbolWeight>& SymbolWeights() const { return symbolWeightSetup; }
  virtual std::string GeneratePlaceholderName();
  virtual void Placed(SymbolCore& symbol) {}  // on the strip
  // From this row up, so many names of the result at most; the window's rows that are left get placeholders.
  void PlaceResult(int firstRow, size_t most);
  // Over the strip, which turns beneath it, until ClearFloating. None for an unknown name.
  SymbolCore* PlaceFloating(int row, std::string_view name);
  // A copy for each row that is seen, so many cells above the row's lower edge.
  std::vector<Ref<Object>> CopyToCells(const Object& original, float height);

  Ref<SymbolPoolCore> symbolPool;  // none: the nearest one
  Ref<Object> movable, floating;   // the strip, at the reel's own place, and what lies over it

 private:
  enum class Phase { Resting, SettingOff, Rolling, Jumping, Landing };
  // Reels of a locker are in step while this is the same.
  struct Motion {
    Phase phase = Phase::Resting;
    bool isStopping = false, isSnapping = false;
    std::optional<int> remainingSteps{};  // once the result is on the strip
    friend bool operator==(const Motion&, const Motion&) = default;
  };

  void Update() override;
  void PlaceStrip(float cells);
  void SetBlur(float cells);
  static void Step(const Reels& reels);
  static void EndJump(const Reels& reels);
  static void Advance(const Reels& reels, int cells);
  static void GenerateResult(const Reels& reels);

  Reels Neighbours();  // all of its locker, or itself
  Reels Covered(int firstCol, std::string_view name);
  bool AreaAvailable(int firstRow, std::string_view name);
  void Enter(SymbolCore& symbol);  // into the maps, at its FirstRow
  void TakeOut(SymbolCore& symbol);
  void BreakUp(SymbolCore& symbol);
  void FillWithPlaceholders(int highestRow, int lowestRow);
  void BornRandomSymbol(int row);
  std::string GenerateRandomSymbolName(int row);
  std::string KnownName(const std::string& name);
  std::vector<std::string> ExcludedSymbols() const;
  void CloseGaps();
  static std::vector<SymbolCore*> SymbolsOn(const Reels& reels);  // each once

  int index = 0, visibleRows = 3;
  int dropRows = 0;  // room for more names of a result, which fall in later
  Ref<ReelLocker> locker;
  std::vector<SymbolWeight> symbolWeightSetup;
  std::vector<SymbolBlockSizeRange> symbolBlockSizeSetup;

  ReelMap _map;
  int _birthRow = 0;
  float _stepTime = 0;
  std::vector<std::string> _result;
  Motion _motion;
  double _elapsed = 0;      // seconds of the present step, or jump
  int64_t _movedIn = -1;    // which frame
  Vector3 _origin;          // of the strip
  int _travelled = 0;       // cells, from there
  int _offset = 0;          // cells that it was nudged by
  std::optional<int> _gap;  // the lowest row that a cascade has emptied
  std::string _bornSymbolName;
  int _blockSize = 0;  // left of the present run

  BOOST_DESCRIBE_CLASS(ReelCore, (Component), (), (symbolPool, movable, floating),
                       (index, visibleRows, dropRows, locker, symbolWeightSetup, symbolBlockSizeSetup))
};

// The symbols of a reel whose pool has only this kind.
template <class Symbol>
std::vector<Symbol*> SymbolsAs(const std::vector<SymbolCore*>& symbols) {
  std::vector<Symbol*> found;
  for (SymbolCore* each : symbols) found.push_back(&dynamic_cast<Symbol&>(*each));
  return found;
}

}  // namespace tidewheel::slots
