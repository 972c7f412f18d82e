/*
 * Adds to the core reel a short pull before it rolls, a sound and a bounce on landing, and effects
 * and held copies over its cells. A spin runs from SetOff through Move to RenderFinalMove and
 * FinishSpin, which raises onSpinFinished for the machine. SetOff empties the result, so it has to
 * be given after the spin has begun.
 */
#include "slots/legacy/machine/reel.h"

#include "core/scene/sequences.h"
#include "engine/base/log.h"
#include "slots/legacy/scenery/audio_helper.h"
#include "slots/reels/add_once.h"

namespace tidewheel::legacy {
namespace {

constexpr float pullBack = 0.2f;  // cells
constexpr double pullSeconds = 0.12;

}  // namespace

void Reel::Initialize() {
  ReelCore::Initialize();
  if (StepTime() == 0.06f) SetStepTime(0.08f);
  // The list is emptied first, so Initialize can run again without keeping copies that it
  // destroyed.
  for (const Ref<Object>& each : std::exchange(_cellEffects, {})) each->Destroy();
  if (const Ref<Object>& frame = Pool().WinningFrame()) _cellEffects = CopyToCells(*frame, 0.5f);
}

void Reel::SetOff() {
  SetResult({});
  // Moves by -0.2 cells in 0.12 s and back in 0.06 s, so the strip rolls from where it stood.
  MakeSequence()
      .Append(MoveStrip(-pullBack, pullSeconds))
      .Append(MoveStrip(pullBack, pullSeconds / 2).SetEase(Ease::InQuad))
      .OnComplete({*this, [this] { Move(); }});
}

void Reel::RenderFinalMove() {
  OnRenderFinalMove.Send();
  FireAudioEventSafely(StopSound);
  MakeSequence().Append(Overshoot()).Append(SwingBack()).OnComplete({*this, [this] { FinishSpin(); }});
}

void Reel::FinishSpin() {
  // The base comes first: Slots::ReelHasStopped, called by the event, asks the reels whether they
  // still spin.
  ReelCore::FinishSpin();
  onSpinFinished.Raise();
}

void Reel::OnceSpinFinished(Handler<void()> callback) {
  onSpinFinished.Take(1)
      .Subscribe([callback = std::move(callback)] { core::Delay(0.3, callback); })
      .EndWith(*this);
}

void Reel::Reset(const std::vector<std::string>& symbols) {
  Clear();
  RenderInitial(symbols);
}

void Reel::Placed(slots::SymbolCore& symbol) {
  auto& placed = dynamic_cast<Symbol&>(symbol);
  placed.PlaceToReel(_previousSymbol.Get());
  _previousSymbol = &placed;
}

std::vector<Symbol*> Reel::GetSymbols(const std::vector<int>& rows) const {
  std::vector<Symbol*> found;
  for (int row : rows) {
    if (Symbol* symbol = GetSymbol(row)) slots::AddOnce(found, symbol);
  }
  return found;
}

void Reel::SetIsExpected(bool isExpected) {
  if (expectation) expectation->SetActive(isExpected);
}

Symbol* Reel::PlaceFloatingSymbol(int row, std::string name) {
  // Section 0 keeps the plain name; section 2 of "A" is placed as "A_2".
  if (int section = Map().SectionAt(row)) name += "_" + std::to_string(section);
  auto* symbol = dynamic_cast<Symbol*>(PlaceFloating(row, name));
  if (!symbol) return nullptr;
  for (StickyEffect* each : symbol->GetObject().GetAll<StickyEffect>()) each->RenderStickyEffect();
  return symbol;
}

Symbol* Reel::HeldSymbol(int row) const {
  for (Symbol* each : floating->GetAllInChildren<Symbol>()) {
    // A copy with FirstRow 1 and Length 2 holds rows 1 and 2, but not 3.
    if (row >= each->FirstRow && row < each->FirstRow + each->Length()) return each;
  }
  return nullptr;
}

void Reel::RenderCellEffect(int row, std::string_view name, double duration, std::string_view id) {
  if (row < 0 || row >= std::ssize(_cellEffects)) {
    LogWarning("Reel", "reel {} has no effects on row {}", Index(), row);
    return;
  }
  _cellEffects[row]->SetPosition(CellCenter(row));
  _cellEffects[row]->Get<CellEffect>()->Render(name, duration, id);
}

}  // namespace tidewheel::legacy
