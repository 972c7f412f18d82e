/*
 * Turns a hold and spin result into steps and plays them. Without rounds, these show the result,
 * its merges and its wins; with rounds, the feature's start follows the result, and then one step
 * for each round. _roundsStickySymbolPosList gathers the stuck cells from round to round, for the
 * counter and for GetReplacedResultSymbols. Meanwhile inSticky holds the usual win looks back, and
 * lastRounds tells the countdown which round is turning.
 */
#include "slots/titles/common/rounds/hold_spin_slots.h"

#include <algorithm>

#include "core/data/json_fields.h"
#include "core/text/localize_manager.h"
#include "slots/legacy/scenery/audio_helper.h"
#include "slots/legacy/scenery/showing.h"
#include "slots/titles/common/cells/merge_symbol_effect.h"

namespace tidewheel::legacy {

void RiduradevEdezSlots::Started() {
  SetActive(_collectedHintGO, false);
  auto countDown = [this] {
    // The respin that starts is already taken off: a "respin_times" of 3 shows 2, and 0 stays 0.
    if (RoundCount() > 0) SetFreeSpinIndicator(std::clamp(RespinsLeft(lastRounds) - 1, 0, 3));
  };
  onRespinStarted.Subscribe(*this, countDown).EndWith(*this);
}

void RiduradevEdezSlots::BeforeSpin() {
  Slots::BeforeSpin();
  SetActive(_collectedHintGO, false);
  // Cells left from the last feature would otherwise still replace symbols in the new result.
  _roundsStickySymbolPosList.clear();
}

Slots::Steps RiduradevEdezSlots::CreateSpinRenderTasks() {
  Steps steps{Step(&RiduradevEdezSlots::Next_RenderResult)};
  auto add = [&](auto render) {
    // render is called when the step runs, not when the list is made, so it sees the state that
    // the steps before it have left.
    steps.push_back(
        {*this, [render] { return slots::render_task::Create(MakeSequence().Append(render())); }});
  };
  // A feature that was cut short may have left the wins hidden and the coin sound muted.
  SetInSticky(false);
  if (RoundCount() == 0) {
    if (Json blocks = Data()["merge_symbols"]; blocks.Size() > 0)
      add([this, blocks] { return RenderMergeSymbol(blocks); });
    steps.push_back(Step(&RiduradevEdezSlots::Next_RenderWin));
    return steps;
  }
  add([this] { return RenderFeatureStart(); });
  for (int round = 0; round < RoundCount(); ++round) add([this, round] { return RenderRound(round); });
  return steps;
}

TweenSequence RiduradevEdezSlots::RenderFeatureStart() {
  auto begin = [this] {
    _roundsStickySymbolPosList.clear();
    SetActive(_collectedHintGO, true);
    _collectNumberText->SetText("0");
    Indicator().Show();
    SetFreeSpinIndicator(_riduradevEdezFirstFreeSpinCount);
    SetInSticky(true);
  };
  // The start effect is optional; the counter and the indicator appear only after it.
  return MakeSequence()
      .Append(BeforeStickyRounds ? BeforeStickyRounds() : TweenSequence())
      .Append({*this, begin})
      .Append(RenderMergeSymbol(Data()["merge_symbols"]))
      .Append({*this, [] { FireAudioEventSafely("Hold&SpinFeatureStart"); }});
}

TweenSequence RiduradevEdezSlots::RenderRound(int round) {
  auto land = [this, round](core::Resume resume) {
    // The cells join the list before the result is rendered, so the counter and the replaced
    // symbols include them from then on. The counter runs over all rounds: 6 cells and then 2 show
    // 8.
    for (core::IntVector2 each : core::ToIntVector2List(Round(round)["sticky_symbols"]))
      _roundsStickySymbolPosList.push_back(each);
    _collectNumberText->SetText(std::to_string(_roundsStickySymbolPosList.size()));
    RenderRespinResult(round, std::move(resume));
  };
  auto end = [this, round] {
    // Shows what the next round has left, since that is the one about to turn. After the last
    // round there is none, and the feature closes instead.
    if (round + 1 < RoundCount()) return SetFreeSpinIndicator(RespinsLeft(round + 1));
    Indicator().Hide();
    SetInSticky(false);
    FireAudioEventSafely("Hold&SpinFeatureEnd");
  };
  TweenSequence sequence = MakeSequence();
  AppendRenderIfCollect(sequence, Round(round));
  sequence.Append(RenderRoundWin(round)).Append(RenderRespin(round));
  // The sequence stands still until resume is called, so land must pass it on; the merges wait for
  // the reels that way.
  core::AppendCallbackAndPause(sequence, {*this, land});
  return sequence.Append(RenderMergeSymbol(Round(round)["merge_symbols"])).Append({*this, end});
}

TweenSequence RiduradevEdezSlots::RenderRespin(int round) {
  return MakeSequence()
      .Append({*this, [this, round] { lastRounds = round; }})
      .Append(StickyWinSlots::RenderRespin(round))
      .Wait(0.1);
}

Layout RiduradevEdezSlots::GetReplacedResultSymbols(Layout grid) const {
  // Works on its own copy of the grid. A reel needs a replacement name to take part: with 5 reels
  // and 3 names, cells on reels 3 and 4 stay as they are.
  const int columns = static_cast<int>(std::min(grid.size(), replaceSymbolsForReels.size()));
  for (auto [reel, row] : _roundsStickySymbolPosList) {
    if (reel >= 0 && reel < columns && row >= 0 && row < std::ssize(grid[reel]))
      grid[reel][row] = replaceSymbolsForReels[reel];
  }
  return grid;
}

void RiduradevEdezSlots::SetInSticky(bool isIn) {
  // Set before the audio check, so the wins are held back even when the sound is off.
  inSticky = isIn;
  AudioManager& audio = core::Utils::AudioManager();
  if (!audio.IsEnabled()) return;
  isIn ? audio.MuteGroup("coin_crease_little") : audio.UnmuteGroup("coin_crease_little");
}

int RiduradevEdezSlots::RespinsLeft(int round) const { return core::GetInt(Round(round), "respin_times", 0); }

void RiduradevEdezSlots::SetFreeSpinIndicator(int count) {
  Indicator().SetMessage(std::to_string(count) + " " + core::Localized("free_spin_remaining"));
}

// -- Wins

void RiduradevEdezSlots::RenderWinning(const Json& lines) {
  if (inSticky) return;
  Slots::RenderWinning(lines);
  // Blinking symbols have begun their own looks already.
  if (winningRenderType == WinningRenderType::SHINNING) RenderSymbolEffect(lines, "winning");
}

void RiduradevEdezSlots::RenderWinningPositions(const slots::Positions& positions) {
  if (!inSticky) Slots::RenderWinningPositions(positions);
}

void RiduradevEdezSlots::RenderAllWinningSymbols() {
  if (!inSticky) Slots::RenderAllWinningSymbols();
}

// -- Merging

TweenSequence RiduradevEdezSlots::RenderMergeSymbol(const Json& blocks) {
  // With nothing to merge, the caller's sequence gets no waits either.
  if (blocks.Size() == 0) return {};
  auto merge = [this, blocks] {
    for (const Json& block : blocks) {
      // A block holds its cells under a name. One key is read, and an empty block is passed over.
      const std::vector<std::string> names = core::Keys(block);
      if (!names.empty()) Merge(core::ToIntVector2List(block[names.front()]));
    }
  };
  return MakeSequence().Wait(0.1).Append({*this, merge}).Wait(MergeSymbolDuration);
}

void RiduradevEdezSlots::Merge(const slots::Positions& cells) {
  if (cells.empty()) return;
  // Just the outer bounds count. The cells (1,0), (2,0), (1,1) and (2,1) give left 1, right 2,
  // bottom 0 and top 1, so the symbol at (1,1) grows to reach (2,0).
  const auto [left, right] = std::ranges::minmax(cells, {}, &core::IntVector2::x);
  const auto [bottom, top] = std::ranges::minmax(cells, {}, &core::IntVector2::y);
  Symbol* corner = HeldSymbol({left.x, top.y});
  auto* effect = corner ? corner->GetObject().Get<MergeSymbolEffect>() : nullptr;
  // Reached when the corner has no symbol as well as when its symbol lacks the effect; the other
  // blocks still merge.
  if (!effect) return LogError("RiduradevEdezSlots", "the symbol at {}, {} doesn't merge", left.x, top.y);
  effect->Render({left.x, top.y}, {right.x, bottom.y}, MergeSymbolDuration);
}

// The copy over a cell, which is made if there is none: what grows must not roll away with the strip.
Symbol* RiduradevEdezSlots::HeldSymbol(core::IntVector2 cell) const {
  Reel* reel = FindReel(cell);
  Symbol* beneath = reel ? reel->GetSymbol(cell.y) : nullptr;
  if (!beneath) return nullptr;
  Symbol* held = reel->HeldSymbol(cell.y);
  // A copy that is already there is used again, so copies don't pile up on a cell.
  return held ? held : reel->PlaceFloatingSymbol(cell.y, beneath->Name());
}

}  // namespace tidewheel::legacy
