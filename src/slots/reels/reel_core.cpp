// How a reel turns.
#include "slots/reels/reel_core.h"

#include <cmath>

#include "engine/task/loop.h"
#include "engine/ui/show_tweens.h"

namespace tidewheel::slots {
namespace {

// shortestStep is the floor for a step's length: with a step time of 0, the loop in Update would
// never end.
constexpr double jumpSeconds = 0.2, shortestStep = 0.001;
constexpr float rollingBlur = 0.35f;  // cells

// Climbs from the parent and searches below each ancestor, so the nearest one that has a pool
// wins.
SymbolPoolCore* FindPool(const Object& reel) {
  for (Object* each = reel.Parent(); each; each = each->Parent()) {
    if (auto* pool = each->GetInChildren<SymbolPoolCore>()) return pool;
  }
  return nullptr;
}

}  // namespace

float ReelCore::LocalCellHeight() {
  // Board asks for the height before Created has run, so the pool may have to be found here.
  if (!symbolPool) symbolPool = FindPool(GetObject());
  return symbolPool->LocalCellHeight();
}

void ReelCore::Created() {
  if (!symbolPool) symbolPool = FindPool(GetObject());
  // SetBlur uses this group without checking for it.
  movable->GetOrAdd<AlphaGroup>();
  _origin = movable->LocalPosition();
  Initialize();
}

void ReelCore::Initialize() {
  _stepTime = symbolPool->StepTime();
  int longest = symbolPool->MaxSymbolLength();
  // With 3 visible rows and a longest symbol of 1, symbols are born in row 4; with a longest of 2,
  // in row 6.
  _birthRow = visibleRows + 2 * longest - 1;
  _map.Reset(-(longest + 1), 2 * visibleRows + 3 * longest + dropRows - 1);
  if (locker) locker->Join(*this);
}

void ReelCore::Change(SymbolPoolCore& pool, ReelLocker* group) {
  // The order matters: the reel is emptied while it still has its old pool, and leaves the old
  // locker before the reference is overwritten. Initialize then reads the new pool and joins the
  // new group.
  Clear();
  if (locker) locker->Leave(*this);
  symbolPool = &pool;
  locker = group;
  Initialize();
}

ReelCore::Reels ReelCore::Neighbours() { return locker ? locker->Reels() : Reels{this}; }

// The whole Motion is compared, so a reel of the locker that differs in phase, flags or steps left
// moves on its own.
ReelCore::Reels ReelCore::InStep() {
  Reels reels = Neighbours();
  std::erase_if(reels, [this](ReelCore* each) { return each->_motion != _motion; });
  return reels;
}

void ReelCore::Spin() {
  if (IsSpinning()) return;
  _motion = {Phase::SettingOff};
  _elapsed = 0;
  // At rest nothing is travelled, so this puts a nudged strip back at its origin.
  if (std::exchange(_offset, 0) != 0) PlaceStrip(0);
  for (SymbolCore* each : _map.Symbols()) each->CompleteDrop();
  SetOff();
}

void ReelCore::Stop() {
  if (!IsSpinning()) return;
  // Only sets a flag, which Step acts on once its cell is done. All reels in step get it, as a
  // flag on one alone would part it from the others.
  for (ReelCore* each : InStep()) each->_motion.isStopping = true;
}

void ReelCore::Snap() {
  if (!IsSpinning()) return;
  for (ReelCore* each : InStep()) each->_motion.isSnapping = true;
}

void ReelCore::Move() {
  if (_motion.isSnapping) return SnapMove();
  // The old phase tells whether rolling has just begun, so the blur is set once and not at each
  // step.
  if (std::exchange(_motion.phase, Phase::Rolling) != Phase::Rolling) SetBlur(rollingBlur);
}

void ReelCore::SnapMove() {
  // If Stop has already put the result on the strip, the jump covers just the steps that are left.
  if (!_motion.remainingSteps) GenerateResult(InStep());
  _motion.phase = Phase::Jumping;
}

// The first of a group whose turn it is moves all of them, by one clock: so they are level in every frame.
void ReelCore::Update() {
  auto isMoving = [this] { return _motion.phase == Phase::Rolling || _motion.phase == Phase::Jumping; };
  if (!isMoving() || _movedIn == Time::Frame()) return;
  const Reels reels = InStep();
  // The slowest reel of the group sets the pace for all.
  double elapsed = _elapsed + Time::Delta(), stepSeconds = shortestStep;
  for (ReelCore* each : reels) stepSeconds = std::max<double>(stepSeconds, each->_stepTime);

  // A long frame can hold several steps: with 0.05 s for a step, 0.12 s makes two and leaves 0.02
  // s, which shows as 0.4 of a cell. Landing ends the loop early.
  for (; _motion.phase == Phase::Rolling && elapsed >= stepSeconds; elapsed -= stepSeconds) Step(reels);
  if (_motion.phase == Phase::Jumping && elapsed >= jumpSeconds) EndJump(reels);
  // Once the reels land, their final move places the strip, and PlaceStrip must not interfere.
  if (!isMoving()) return;

  // A jump takes the same time however far it goes: with 6 steps left, it is 3 cells on after 0.1
  // s.
  double cells = _motion.phase == Phase::Rolling ? elapsed / stepSeconds
                                                 : *_motion.remainingSteps * elapsed / jumpSeconds;
  for (ReelCore* each : reels) {
    each->_elapsed = elapsed;
    each->_movedIn = Time::Frame();
    each->PlaceStrip(static_cast<float>(cells));
  }
}

void ReelCore::Step(const Reels& reels) {
  Advance(reels, 1);
  for (ReelCore* each : reels) each->BornRandomSymbol(each->_birthRow);
  const Motion& motion = reels.front()->_motion;
  // Advance has already counted this step, so a reel with 1 step left now has 0 and lands. While
  // no result is on the strip, remainingSteps is empty, which doesn't equal 0.
  if (motion.isStopping && !motion.remainingSteps) GenerateResult(reels);
  const bool hasArrived = motion.remainingSteps == 0;
  for (ReelCore* each : reels) hasArrived ? each->Land() : each->Move();
}

void ReelCore::EndJump(const Reels& reels) {
  // Copied first, because Advance counts remainingSteps down to 0.
  const int cells = *reels.front()->_motion.remainingSteps;
  Advance(reels, cells);
  // Fills from the lowest row up: after 3 cells with a birth row of 4, rows 1, 2, 3 and 4.
  for (int below = cells; below >= 0; --below) {
    for (ReelCore* each : reels) each->BornRandomSymbol(each->_birthRow - below);
  }
  for (ReelCore* each : reels) each->Land();
}

// Everything lies so many rows lower, and what has passed the lowest is gone.
void ReelCore::Advance(const Reels& reels, int cells) {
  ReelCore& first = *reels.front();
  auto moves = [&](ReelCore* reel) { return std::ranges::find(reels, reel) != reels.end(); };
  // Only part of the locker moves. A symbol that also covers a reel left behind can't go along
  // whole, so it is broken up first.
  if (first.Neighbours().size() > reels.size()) {
    for (SymbolCore* each : SymbolsOn(reels)) {
      if (!std::ranges::all_of(first.Covered(each->FirstCol, each->Name()), moves)) first.BreakUp(*each);
    }
  }
  for (ReelCore* reel : reels) {
    for (int row = 0; row < cells; ++row) reel->DestroySymbol(reel->_map.FirstRow() + row);
  }
  // A symbol may lie on several reels but is lowered once, and before any map is filled again from
  // FirstRow.
  for (SymbolCore* each : SymbolsOn(reels)) each->FirstRow -= cells;
  for (ReelCore* reel : reels) {
    // The list must be taken before FreeAll empties the map that it comes from.
    const std::vector<SymbolCore*> symbols = reel->_map.Symbols();
    reel->_map.FreeAll();
    for (SymbolCore* each : symbols) reel->_map.OccupyArea(each->FirstRow, *each, each->Length());
    reel->_travelled += cells;
    reel->PlaceStrip(0);
    if (reel->_motion.remainingSteps) *reel->_motion.remainingSteps -= cells;
  }
}

void ReelCore::Land() {
  // Set before the final move, which ends in FinishSpin: that resets the motion, and the phase
  // must not be written after it.
  _motion.phase = Phase::Landing;
  SetBlur(0);
  RenderFinalMove();
}

// The strip only ever moves down. Between spins it goes back to where it began, and its symbols stay.
void ReelCore::FinishSpin() {
  // After 20 cells of height 160, the strip goes up by 3200 and its children down by 3200, so
  // nothing is seen to move. Shifting by the distance, not back to _origin, keeps the half cell
  // that a halfGridMore landing adds.
  const Vector3 way = Along(static_cast<float>(std::exchange(_travelled, 0)));
  for (Object* child : movable->Children()) child->SetLocalPosition(child->LocalPosition() - way);
  movable->SetLocalPosition(movable->LocalPosition() + way);
  _motion = {};
}

// So many cells into the present step.
void ReelCore::PlaceStrip(float cells) {
  // Worked out from the origin each time, so that rounding errors don't add up over the frames.
  movable->SetLocalPosition(_origin - Along(static_cast<float>(_travelled) + cells));
}

void ReelCore::SetBlur(float cells) {
  Vector3 way = Along(cells);
  movable->Get<AlphaGroup>()->SetBlur({way.x, way.y});
}

Tween ReelCore::MoveStrip(float cells, double seconds) {
  return TweenLocalPosition(movable, By{Along(-cells)}, seconds);
}

void ReelCore::MoveSteps(int steps, float stepTime) {
  auto cells = static_cast<float>(steps);
  // Negative steps move the strip up, but the time stays positive: -2 steps at 0.3 s take 0.6 s.
  MoveStrip(cells, std::abs(cells * stepTime)).SetEase(Ease::OutBounce);
  _offset += steps;
}

}  // namespace tidewheel::slots
