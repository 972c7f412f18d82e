/*
 * Turns a strip of symbols cell by cell and brings it to rest on a result. Spin leads through a
 * short pull to Move, after which Update rolls the strip down. Each full cell goes through OnStep,
 * which shifts the row map, and DoStepWork, which adds a symbol on top and counts down to the
 * landing. Stop and Snap only set flags, which are read between cells. A result has to be set
 * after Spin, which clears the old one, and before the step that places it.
 */
#include "slots/legacy/reel.h"

#include <cmath>

#include "core/audio_manager.h"
#include "core/sequences.h"
#include "core/utils.h"
#include "engine/object/world.h"
#include "engine/ui/show_tweens.h"

namespace tidewheel::legacy {
namespace {

// Before it rolls, it is drawn up a little: so far, in cells.
constexpr float pullBack = 0.2f;
constexpr double pullSeconds = 0.12;
constexpr float rollingBlur = 0.35f;

SymbolPool* FindPool(const Object& reel) {
  for (Object* each = reel.Parent(); each; each = each->Parent()) {
    if (auto* pool = each->GetInChildren<SymbolPool>()) return pool;
  }
  return nullptr;
}

}  // namespace

void Reel::Created() {
  if (!symbolPool) symbolPool = FindPool(GetObject());
  movable->GetOrAdd<AlphaGroup>();
  _origin = movable->LocalPosition();
  SetUp();
}

void Reel::SetUp() {
  float time = symbolPool->StepTime();
  _stepTime = time == 0.06f ? 0.08f : time;
  int longest = symbolPool->MaxSymbolLength();
  // With 3 visible rows and symbols of at most 2 rows, new ones come in at row 6 and the map gets
  // -3 and 11: room below for what is leaving, and above for a whole result.
  _birthRow = visibleRows + 2 * longest - 1;
  _map.Reset(-(longest + 1), 2 * visibleRows + 3 * longest + dropRows - 1);
  SetupCellEffects();
  if (locker) locker->Join(*this);
}

void Reel::Change(SymbolPool& pool, ReelLocker* group) {
  // Still needs the old pool, as the symbols go back to where they came from; the old locker is
  // left before it is replaced, too.
  Clear();
  if (locker) locker->Leave(*this);
  symbolPool = &pool;
  locker = group;
  SetUp();
}

void Reel::SetupCellEffects() {
  for (const Ref<CellEffect>& each : std::exchange(_cellEffects, {})) each->GetObject().Destroy();
  const Ref<Object>& frame = symbolPool->WinningFrame();
  if (!frame || !floating) return;
  for (int row = 0; row < visibleRows; ++row) {
    Object& copy = World::Get().Copy(*frame, floating.Get());
    copy.SetPosition(CellCenter(row));
    copy.SetActive(true);
    _cellEffects.emplace_back(copy.Get<CellEffect>());
  }
}

// -- Turning

void Reel::Spin() {
  if (_isSpinning) return;
  _isStopping = _isSnapping = _hasPlacedResult = false;
  _isSpinning = true;
  _result.clear();
  _rolled = 0;
  float cell = symbolPool->LocalCellHeight();
  if (int nudged = std::exchange(_offset, 0)) {
    Vector3 place = movable->LocalPosition();
    place.y += static_cast<float>(nudged) * cell;
    movable->SetLocalPosition(place);
  }
  MakeSequence()
      .Append(TweenLocalY(movable, By{pullBack * cell}, pullSeconds))
      .Append(TweenLocalY(movable, By{-pullBack * cell}, pullSeconds / 2).SetEase(Ease::InQuad))
      .OnComplete({*this, [this] { Move(); }});
}

void Reel::Move() {
  if (_isSnapping) return SnapMove();
  _isRolling = true;
  SetBlur(rollingBlur);
  _stripHeight = movable->LocalPosition().y;
  PlaceStrip(_rolled);
}

void Reel::SetBlur(float cells) {
  movable->Get<AlphaGroup>()->SetBlur({0, cells * symbolPool->LocalCellHeight()});
}

void Reel::PlaceStrip(float cells) {
  Vector3 place = movable->LocalPosition();
  place.y = _stripHeight - cells * symbolPool->LocalCellHeight();
  movable->SetLocalPosition(place);
}

void Reel::Update() {
  if (!_isRolling) return;
  _rolled += static_cast<float>(Time::Delta()) / StepTime();
  // A long frame can cover several cells: 0.1 s at 0.04 s a cell makes 2.5, so two steps and half
  // a cell. Move sets _isRolling again; while the reel waits for a neighbour, or when it lands,
  // the loop ends with the strip on a whole cell.
  while (_isRolling && _rolled >= 1) {
    _rolled -= 1;
    _isRolling = false;
    PlaceStrip(1);
    OnStep();
  }
  if (_isRolling) PlaceStrip(_rolled);
}

void Reel::OnStep() {
  // Has to go before the shift, which would count it below the map's first row.
  DestroySymbol(_map.FirstRow());
  UpdateReference(1);
  GoOnInStep(ReelLocker::Occasion::Step, [this] { DoStepWork(); });
}

void Reel::GoOnInStep(ReelLocker::Occasion occasion, std::function<void()> goOn) {
  if (!locker) return goOn();
  locker->SyncReference(occasion, index, std::move(goOn));
}

void Reel::DoStepWork() {
  BornRandomSymbol(_birthRow);
  if (_isStopping) {
    if (!_hasPlacedResult) {
      GenerateResult();
      // One is taken off right away, so with a birth row of 4 four more cells follow, which bring
      // the result from row 4 to row 0.
      _remainingSteps = _birthRow + 1;
    }
    if (--_remainingSteps == 0) return RenderFinalMove();
  }
  Move();
}

void Reel::SnapMove() {
  if (!_hasPlacedResult) {
    GenerateResult();
    _remainingSteps = _birthRow;
  }
  int steps = std::exchange(_remainingSteps, 0);
  TweenLocalY(movable, By{-static_cast<float>(steps) * symbolPool->LocalCellHeight()}, 0.2)
      .SetEase(Ease::Linear)
      .OnComplete({*this, [this, steps] {
                     // The map still counts as before the jump. With a birth row of 4 and 4 steps,
                     // the lowest 4 rows go, the rest is counted down by 4, and rows 0 to 4 are
                     // tried; those that the result holds stay.
                     for (int row = _map.FirstRow(); row < _map.FirstRow() + steps; ++row) DestroySymbol(row);
                     UpdateReference(steps);
                     for (int row = _birthRow - steps; row <= _birthRow; ++row) BornRandomSymbol(row);
                     RenderFinalMove();
                   }});
}

void Reel::RenderFinalMove() {
  SetBlur(0);
  OnRenderFinalMove.Send();
  core::Utils::AudioManager().FireCustomEvent(StopSound);
  float cell = symbolPool->LocalCellHeight();
  // Half a cell too far and back; with halfGridMore a whole cell down and half a cell up, which
  // leaves it half a cell low.
  MakeSequence()
      .Append(TweenLocalY(movable, By{halfGridMore ? -cell : -cell / 2}, 0.2).SetEase(Ease::OutSine))
      .Append(TweenLocalY(movable, By{cell / 2}, 0.2).SetEase(Ease::InOutSine))
      .OnComplete({*this, [this] { FinishSpin(); }});
}

void Reel::FinishSpin() {
  Settle();
  // Cleared before the event, so that a listener can call Spin at once.
  _isSpinning = false;
  onSpinFinished.Raise();
}

// The strip only ever moves down. Between spins it goes back to where it began, and its symbols stay.
void Reel::Settle() {
  std::vector<std::pair<Object*, Vector3>> places;
  for (Object* child : movable->Children()) places.emplace_back(child, child->Position());
  movable->SetLocalPosition(_origin);
  for (auto& [child, place] : places) child->SetPosition(place);
}

void Reel::OnceSpinFinished(Handler<void()> callback) {
  onSpinFinished.Take(1)
      .Subscribe([callback = std::move(callback)] { core::Delay(0.3, callback); })
      .EndWith(*this);
}

void Reel::MoveSteps(int steps, float stepTime) {
  TweenLocalY(movable, By{-static_cast<float>(steps) * symbolPool->LocalCellHeight()},
              std::abs(static_cast<float>(steps) * stepTime))
      .SetEase(Ease::OutBounce);
  _offset += steps;
}

}  // namespace tidewheel::legacy
