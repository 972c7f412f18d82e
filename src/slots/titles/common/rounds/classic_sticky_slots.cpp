/*
 * Adds lights, sounds and wins within a round to the sticky rounds of the base class. RenderSticky
 * lights the reels where symbols stick, and the machine's own effects with the first of them; the
 * next Spin puts all of these out. RenderRespin marks the special symbols before the reels turn,
 * and RenderRoundWinSymbols completes those looks before it draws the round's lines.
 */
#include "slots/titles/common/rounds/classic_sticky_slots.h"

#include "engine/tween/tweens.h"
#include "slots/legacy/scenery/audio_helper.h"
#include "slots/legacy/scenery/showing.h"

namespace tidewheel::legacy {

namespace {

constexpr const char* specialRendering = "special_symbol";  // the tag of their looks
constexpr double winSeconds = 5;

}  // namespace

void ClassicStickyWinSlots::Created() {
  StickyRoundSlots::Created();
  HideEffects();
}

void ClassicStickyWinSlots::HideEffects() {
  SetActive(reelEffects, false);
  SetActive(slotsEffects, false);
  _isSticky = false;
}

void ClassicStickyWinSlots::Spin() {
  HideEffects();
  FireAudioEventSafely("sticky_stop");
  StickyRoundSlots::Spin();
}

ClassicStickyWinSlots::Steps ClassicStickyWinSlots::CreateSpinRenderTasks() {
  Steps steps = StickyRoundSlots::CreateSpinRenderTasks();
  // The base must have given at least one step.
  steps.pop_back();  // it has shown all of its wins
  return steps;
}

void ClassicStickyWinSlots::RenderRoundWinSymbols(const TweenSequence& sequence, int round) {
  StickyRoundSlots::RenderRoundWinSymbols(sequence, round);
  // Ends the looks that RenderSpecial began under this tag, so they don't run on into the winning
  // lines.
  sequence.Append([] { Tweens::Complete(specialRendering); }).Wait(0.1);
  const Json lines = Round(round)["lines"];
  // Without winning cells the round goes on at once and skips the five seconds.
  if (PositionsOf(lines).empty()) return;
  auto show = [this, lines] {
    FireAudioEventSafely("coin_increase");
    RenderWinning(lines);
  };
  sequence.Append({*this, show}).Wait(winSeconds).Append({*this, [this] { StopWinRendering(); }});
}

TweenSequence ClassicStickyWinSlots::RenderSticky(const Json& positions) {
  auto show = [this, cells = core::ToIntVector2List(positions)] {
    FireAudioEventSafely("sticky");
    for (core::IntVector2 each : cells) {
      if (Symbol* symbol = GetSymbol(each.x, each.y)) symbol->RenderEffect("sticky", renderingId);
      // With effects for 3 reels, a symbol on reel 3 or beyond still gets its own look but lights
      // no reel.
      if (each.x >= 0 && each.x < std::ssize(reelEffects)) reelEffects[each.x]->SetActive(true);
    }
    // The order matters: without cells the flag stays as it is. Otherwise the exchange sets it and
    // gives the old value, so the machine's effects start once until HideEffects clears it.
    if (cells.empty() || std::exchange(_isSticky, true)) return;
    SetActive(slotsEffects, true);
    FireAudioEventSafely("sticky_start");
  };
  return MakeSequence().Append({*this, show}).Wait(1).Append({*this, [this] { StopWinRendering(); }});
}

TweenSequence ClassicStickyWinSlots::RenderRespin(int round) {
  return MakeSequence()
      .Append({*this, [this, round] { RenderSpecial(Round(round)["special_symbols"]); }})
      .Append(StickyRoundSlots::RenderRespin(round));
}

void ClassicStickyWinSlots::RenderSpecial(const Json& positions) {
  for (Symbol* each : GetSymbols(core::ToIntVector2List(positions)))
    each->RenderEffect("sticky", specialRendering);
}

void ClassicStickyWinSlots::RenderRespinResult(int round, core::Resume resume) {
  // A round lands with the offset of the round after it, and the last with that of the whole
  // result: of 3 rounds, round 0 takes it from round 1, and round 2 from Data(). Where there is
  // none, the present offset stays.
  const Json offset = round + 1 == RoundCount() ? Data()["offset"] : Round(round + 1)["offset"];
  if (!offset.IsNone()) SetOffset(FromJson<std::vector<bool>>(offset));
  StickyRoundSlots::RenderRespinResult(round, std::move(resume));
}

}  // namespace tidewheel::legacy
