/*
 * Rolls the next result's stacked symbol in long rows and shows wins on a stage. Before a spin,
 * the fixed rules in `strips` and one rule for the stacked symbol make up the strips. After it,
 * PerformWinningLines shows all lines, then leaves a loop running in `_lines`, which
 * StopWinRendering kills. The two expectation hooks work as a pair: the first keeps a reel and its
 * usual step time, the second gives that time back.
 */
#include "slots/titles/inkbrush_panda/stacked_panda_slots.h"

#include "engine/task/waits.h"
#include "slots/legacy/scenery/audio_helper.h"
#include "slots/reels/add_once.h"

namespace tidewheel::inkbrush_panda {

using legacy::Symbol;

namespace {

constexpr double lineSeconds = 2.1;
constexpr float hurriedStep = 0.02f;

}  // namespace

void StackedPandaSlots::SetNextSpinSymbolWeights(const std::string& stackSymbol,
                                                 const std::vector<int>& stackReels) {
  // A copy, so that the stacked symbol of one spin isn't still there for the next.
  std::vector<legacy::StripRule> rules = strips;
  for (int each : stackReels) {
    // Reel 0 gets a rule of its own; another reel stands for the whole group. So {0, 2} adds one
    // rule for reel 0 and one for reels 1 to 5.
    const std::vector<int> together = each == 0 ? std::vector{0} : std::vector{1, 2, 3, 4, 5};
    rules.push_back({.reels = together, .weights = {{stackSymbol, 150}}});
  }
  legacy::SetStrips(*this, rules, legacy::normalMode);
}

// -- The stops

legacy::StopPlan StackedPandaSlots::PlanStops() const {
  legacy::StopPlan plan = legacy::PlanScatterCount(GetOutlook(), Times());
  // Each stop moves by the same time, so the gaps between the planned stops stay as they were.
  for (legacy::ReelStop& each : plan.stops) each.seconds += stoppingInterval;
  return plan;
}

void StackedPandaSlots::OnReelStop(int reel) {
  for (Symbol* each : reels.at(reel)->GetVisibleSymbols()) {
    if (scatters.IsIn({each->Name()})) each->RenderEffect("landed", renderingId);
  }
}

void StackedPandaSlots::OnExpectationBegin() {
  // The first reel in order that still spins; there has to be one when this is called.
  _hurried = *std::ranges::find_if(reels, [](const Ref<legacy::Reel>& each) { return each->IsSpinning(); });
  _usualStep = _hurried->StepTime();
  _hurried->SetStepTime(hurriedStep);
}

void StackedPandaSlots::OnExpectationEnd() { _hurried->SetStepTime(_usualStep); }

// -- The shows

void StackedPandaSlots::StopWinRendering() {
  _lines.Kill();
  ScatterSlots::StopWinRendering();
}

void StackedPandaSlots::ShowAlone(const std::vector<Symbol*>& symbols) {
  StopWinRendering();
  ShowOnStage(symbols);
}

void StackedPandaSlots::ShowLines(const std::vector<Json>& lines) {
  // The base method, since the override would kill `_lines`, the very sequence that calls this
  // while the lines take turns.
  ScatterSlots::StopWinRendering();
  Json drawn = Json::Array();
  std::vector<Symbol*> symbols, doubled;
  for (const Json& line : lines) {
    drawn.Append(line["positions"]);
    for (Symbol* each : GetSymbols(core::ToIntVector2List(line["positions"]))) {
      slots::AddOnce(symbols, each);
      // A symbol on several lines counts as doubled if one of them has a multiplier above 1.
      if (core::GetInt(line, "multiplier", 1) > 1) slots::AddOnce(doubled, each);
    }
  }
  ShowOnStage(symbols, drawn);
  for (Symbol* each : symbols) each->RenderWinning(legacy::untilCompleted, renderingId);
  for (Symbol* each : doubled) each->RenderEffect("doubled", renderingId);
}

slots::RenderTaskRef StackedPandaSlots::PerformWinningLines(const Json& lines) {
  auto show = [this](std::vector<Json> some) {
    return MakeSequence().Append({*this, [this, some] { ShowLines(some); }}).Wait(lineSeconds);
  };
  std::vector<Json> all;
  for (const Json& each : lines) all.push_back(each);
  auto goOn = [this, show, all] {
    TweenSequence inTurn = MakeSequence();
    for (const Json& each : all) inTurn.Append(show({each}));
    _lines = inTurn.Append(show(all)).SetLoops(legacy::untilCompleted);
  };
  // The task ends with the first show of 2.1 s, and the loop begins on its completion. Two lines
  // then take 3 * 2.1 = 6.3 s a loop: one, the other, both.
  return slots::render_task::CreateSpeedUpByComplete(show(all).OnComplete({*this, goOn}));
}

Task<> StackedPandaSlots::PerformScatter(Json positions) {
  const std::vector<Symbol*> symbols = GetSymbols(core::ToIntVector2List(positions));
  ShowAlone(symbols);
  for (Symbol* each : symbols) each->RenderScatter(legacy::untilCompleted, renderingId);
  co_await Seconds(4.5);
  StopWinRendering();
}

}  // namespace tidewheel::inkbrush_panda
