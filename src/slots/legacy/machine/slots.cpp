/*
 * Runs the reels of a slot machine from start to rest. Spin or Respin forgets the last spin and
 * sets reels turning; SetResult hands them their columns, and Stop lands them after planned
 * delays. Landings come back through ReelHasStopped, which moves the expectation on and, once no
 * reel spins, raises the finishing events and sends _finished, on which SpinFinishedTask waits.
 * canSnap and showScatterEffect decide whether Snap may hurry this. StopHelper holds the pending
 * stops, so disposing of it keeps them from a later spin.
 */
#include "slots/legacy/machine/slots.h"

#include <algorithm>

#include "core/data/json_fields.h"
#include "core/scene/running_number.h"
#include "core/scene/sequences.h"
#include "engine/task/waits.h"
#include "engine/tween/tweens.h"
#include "slots/legacy/machine/win_parts.h"
#include "slots/legacy/scenery/audio_helper.h"
#include "slots/legacy/scenery/showing.h"
#include "slots/reels/add_once.h"
#include "slots/reels/board.h"

namespace tidewheel::legacy {
namespace {

// Empty for a reel that the layout doesn't have.
std::vector<std::string> ColumnOf(const Layout& layout, size_t reel) {
  return reel < layout.size() ? layout[reel] : std::vector<std::string>();
}

}  // namespace

void Slots::Created() {
  // Reels that were set beforehand keep their order; the index given below is their place in this
  // list.
  if (reels.empty()) reels = slots::ReelsOf<Reel>(GetObject());
  for (size_t i = 0; i < reels.size(); ++i) {
    Reel& reel = *reels[i];
    reel.SetIndex(static_cast<int>(i));
    reel.onSpinFinished.Subscribe(*this, [this, i] { ReelHasStopped(static_cast<int>(i)); }).EndWith(*this);
    auto land = [this, each = reels[i]] {
      if (each == _expected) EndExpectation();
    };
    reel.OnRenderFinalMove.Subscribe(land).EndWith(*this);
  }
}

// -- The reels

void Slots::StartSpin() {
  StopWinRendering();
  Spin();
  Tweens::Complete(core::numberRendering);
}

void Slots::Spin() {
  BeforeSpin();
  for (const Ref<Reel>& each : reels) each->Spin();
}

void Slots::BeforeSpin() {
  FireAudioEventSafely("spin_started");
  ForgetLastSpin();
  allWinningPositions.clear();
  allWinningSymbols.clear();
  SetDimmersActive(false);
  if (roundIndicator && lastRounds == 0) roundIndicator->Reset();
  if (collectionIndicator) collectionIndicator->Reset();
  ClearHeld();
  onSpinStart.Raise();
}

void Slots::ClearHeld() {
  for (const Ref<Reel>& each : reels) each->ClearFloating();
}

void Slots::Respin(const Layout& result) {
  FireAudioEventSafely("respin_started");
  ForgetLastSpin();
  SetDimmersActive(true);
  for (size_t i = 0; i < std::min(reels.size(), result.size()); ++i) {
    // A result of {{}, {"A", "B"}, {}} turns reel 1 alone.
    if (!result[i].empty()) reels[i]->Spin();
  }
  onRespinStarted.Raise();
}

void Slots::ForgetLastSpin() {
  canSnap = showScatterEffect = false;
  StopHelper.Dispose();
  _plan = {};
  _shownLast.clear();
  for (const Ref<Reel>& each : reels) {
    // Read before any reel is set off, for AbortSpin and LandAsync to fall back on.
    _shownLast.push_back(each->GetInitialData());
    each->StopSound = ReelStop().sound;
  }
}

void Slots::ReelHasStopped(int reel) {
  OnReelStop(reel);
  ExpectNextReel();
  onReelStopped.Raise();
  // Extra reels aren't asked, so they don't hold up the end of a spin.
  if (std::ranges::any_of(reels, [](const Ref<Reel>& each) { return each->IsSpinning(); })) return;
  onSpinFinished.Raise();
  onRespinFinished.Raise();
  FireAudioEventSafely("spin_finished");
  _finished.Send();
}

void Slots::ExpectNextReel() {
  auto next = std::ranges::find_if(reels, [](const Ref<Reel>& each) { return each->IsSpinning(); });
  // With no reel spinning, next is the end and its index is reels.size(). The plan must not expect
  // that one, as *next is read right after this test.
  if (!_plan.IsExpected(next - reels.begin()) || !(*next)->IsTurning() || *next == _expected) return;
  _expected = *next;
  _expected->SetIsExpected(true);
  OnExpectationBegin();
}

void Slots::EndExpectation() {
  std::exchange(_expected, nullptr)->SetIsExpected(false);
  OnExpectationEnd();
}

void Slots::OnceSpinFinished(Handler<void()> callback) {
  _finished.Take(1)
      .Subscribe([callback = std::move(callback)] { core::Delay(0.1, callback); })
      .EndWith(*this);
}

// Subscribes at the call, not when awaited, so take the task before doing what may land the reels.
Task<> Slots::SpinFinishedTask() {
  Completion<> finished;
  OnceSpinFinished([finished] { finished.Set(); });
  return finished.GetTask();
}

void Slots::GiveResult(const Layout& result) {
  for (size_t i = 0; i < reels.size(); ++i) reels[i]->SetResult(ColumnOf(result, i));
}

void Slots::SetResult(const Layout& result) {
  // The reels have their results before Stop plans and times their landing.
  GiveResult(result);
  Stop();
  canSnap = true;
}

StopPlan Slots::PlanStops() const { return PlanEvenStops(Outlook(reels, {}), Times()); }

void Slots::Stop() {
  _plan = PlanStops();
  // Holds snapping off until ForgetLastSpin, at the next spin or respin.
  if (_plan.holdsSnap) showScatterEffect = true;
  for (size_t i = 0; i < _plan.stops.size(); ++i) {
    // This throws if a plan has more stops than there are reels; reels beyond the plan aren't
    // stopped here.
    Ref<Reel> reel = reels.at(i);
    reel->StopSound = _plan.stops[i].sound;
    StopHelper.Delay(_plan.stops[i].seconds, {*reel, [reel] { reel->Stop(); }});
  }
}

void Slots::Snap() {
  if (!canSnap || showScatterEffect) return;
  for (const Ref<Reel>& each : reels) each->Snap();
}

void Slots::AbortSpin() {
  SetResult(InitialData.empty() ? _shownLast : InitialData);
  OnAbortSpin.Raise();
}

Task<> Slots::LandAsync() {
  std::vector<Ref<Reel>> turning;
  for (const auto* group : {&reels, &extraReels}) {
    for (const Ref<Reel>& each : *group) {
      if (each->IsSpinning()) turning.push_back(each);
    }
  }
  if (turning.empty()) co_return;
  // The delayed stops are dropped, since each turning reel is stopped at once below.
  StopHelper.Dispose();
  for (const Ref<Reel>& each : turning) {
    if (each->Result().empty()) each->SetResult(ColumnOf(_shownLast, each->Index()));
    each->Stop();
  }
  // Hidden reels aren't waited for, or the loop could go on for as long as they stay hidden.
  auto isSeenTurning = [](const Ref<Reel>& each) {
    return each && each->IsSpinning() && each->GetObject().IsActiveInTree();
  };
  while (std::ranges::any_of(turning, isSeenTurning)) co_await NextFrame();
}

void Slots::SetOffset(const std::vector<bool>& halfCells) {
  // Entries beyond the last reel are ignored, and reels without an entry keep their former offset.
  for (size_t i = 0; i < std::min(reels.size(), halfCells.size()); ++i) reels[i]->halfGridMore = halfCells[i];
}

void Slots::RenderInitial(const Layout& layout) {
  SetDimmersActive(false);
  const Layout& shown = layout.empty() ? InitialData : layout;
  for (const auto* group : {&reels, &extraReels}) {
    for (const Ref<Reel>& each : *group) each->Clear();  // all, before any gets a symbol that covers several
    for (size_t i = 0; i < group->size(); ++i) (*group)[i]->RenderInitial(ColumnOf(shown, i));
  }
}

void Slots::DestroyAllSymbols() {
  for (const Ref<Reel>& each : reels) each->Clear();
}

void Slots::SetDimmersActive(bool active) { SetActive(dimmers, active); }

Reel* Slots::FindReel(core::IntVector2 position) const {
  // On a machine with five reels, [5, 2] is taken as [4, 2], on the last reel.
  bool isFifth = position.x == 5 && reels.size() == 5;  // some results count it so
  return slots::FindReel(isFifth ? 4 : position.x, reels, extraReels);
}

Symbol* Slots::GetSymbol(int column, int row) const {
  Reel* reel = FindReel({column, row});
  return reel ? reel->GetSymbol(row) : nullptr;
}

Symbol* Slots::SeenSymbol(core::IntVector2 cell) const {
  const Reel* reel = FindReel(cell);
  if (!reel) return nullptr;
  Symbol* held = reel->HeldSymbol(cell.y);
  return held ? held : reel->GetSymbol(cell.y);
}

std::vector<Symbol*> Slots::GetSymbols(const std::vector<core::IntVector2>& positions) const {
  std::vector<Symbol*> found;
  for (core::IntVector2 each : positions) {
    if (Symbol* symbol = SeenSymbol(each)) slots::AddOnce(found, symbol);
  }
  return found;
}

}  // namespace tidewheel::legacy
