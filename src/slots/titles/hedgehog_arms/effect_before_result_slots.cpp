/*
 * Turns the parts of a spin result into reel movement, effects and sounds, through handlers that
 * Started registers on the event bus by path. RenderSpinAsync hands the whole result to the bus
 * and waits until the bus has run out. The stopping hooks then depend on what handlers have left
 * behind: PlanStops and Expect read _accelerateReels, and OnReelStop reads _adjcentRects.
 * Free-spin events arrive on the same bus and lay or clear the sticky and celebrating symbols.
 */
#include "slots/titles/hedgehog_arms/effect_before_result_slots.h"

#include <fmt/core.h>

#include <algorithm>

#include "core/data/json_fields.h"
#include "core/text/localize_manager.h"
#include "core/text/number_text.h"
#include "engine/base/log.h"
#include "engine/task/waits.h"
#include "slots/kit/message_notifier.h"
#include "slots/legacy/scenery/audio_helper.h"
#include "slots/legacy/scenery/effect_sequences.h"
#include "slots/titles/common/cells/symbols_in_cells.h"
#include "slots/titles/hedgehog_arms/before_result_cell_effect.h"

namespace tidewheel::hedgehog_arms {

using namespace legacy;

namespace {

constexpr const char* scatters = "S&.*";
// One column wide and two rows high, so blocks can only hang together when they start one column
// apart.
const core::IntVector2 scatterSize{1, 2};
// Counted from 0, so this is the fourth reel.
constexpr int firstDelayedReel = 3;

}  // namespace

void EffectBeforeResultSlots::Started() {
  SetActive({_freeSpinBeginEffect, _freeSpinEndEffect, _wildStickysAnimationGO}, false);

  auto on = [this](const char* path, auto render) {
    _bus->GetScheduler().Register(path, {*this, std::move(render)});
  };
  on("spin/expect_reels", [this](const Json& reels) { _accelerateReels = core::ToIntegerList(reels); });
  // Worked out from the arriving layout, not from what the reels show, because OnReelStop needs
  // the chain while the reels are still coming to rest.
  on("spin/result~begin", [this](const Json& result) {
    _adjcentRects = AdjcentRectsFromLeftToRight(scatters, ToLayout(result), scatterSize);
  });
  on("spin/result", [this](const Json& result) { return RenderSingleResult(result); });
  on("spin/wild_reels", [this](const Json& reels) { return RenderWildReels(reels); });
  on("spin/wild_stickys", [this](const Json& positions) { return RenderWildStickys(positions); });
  on("spin/collect", [this](const Json& positions) { return RenderCollect(positions); });
  on("spin/lines", [this](const Json& lines) { return RenderLines(lines); });
  on("spin~end", [this](const Json&) { HandleSpinEnd(); });

  auto celebrate = [this](const Json& event) { return RenderCelebrateSymbols(event); };
  auto stickys = [this](const Json& event) { return RenderPurpleStickys(event); };
  on("freespin_begin~begin", celebrate);
  on("freespin_begin", [this](const Json& event) { return RenderFreeSpinBegin(event); });
  on("freespin_begin~end", stickys);
  on("more_freespin~end", stickys);
  on("freespin_end~begin", [this](const Json& event) { HandleFreeSpinEnd(event); });
  on("freespin_end", [this](const Json&) {
    return ActiveForDurationEffect(*_dataSource, _freeSpinEndEffect, _freeSpinEndEffectDuration,
                                   "free_spin_end");
  });
  on("freespin_end~end", celebrate);

  // Stickys that the session record already holds are laid at once, since no event announces them
  // here.
  RenderPurpleStickys(_record->Data());
}

RenderTaskRef EffectBeforeResultSlots::RenderSpinAsync(const Json& spinData) {
  SetSpinData(spinData);
  // Holds its own copy of the data, since the task can still be running when the caller's
  // reference is gone.
  auto render = [this, spinData]() -> Task<> {
    _bus->GetScheduler().HandleEvent("spin", spinData);
    co_await _bus->GetScheduler().WhenRunOut();
    StopHelper.Dispose();
  };
  return slots::render_task::Create({*this, render}, [this] { Snap(); });
}

// Wild covers and poured reels last for one spin. _purpleStickys is left alone here, for it stays
// until HandleFreeSpinEnd clears it.
void EffectBeforeResultSlots::BeforeSpin() {
  Slots::BeforeSpin();
  _wildStickys->Clear();
  _reelEffects->Clear();
  FireAudioEventSafely("normal_spin_music");
}

void EffectBeforeResultSlots::HandleSpinEnd() {
  // Otherwise a following spin without "expect_reels" would still delay and mark the reels of this
  // one.
  _accelerateReels.clear();
  StopAudioEventSafely("normal_spin_music");
}

StopPlan EffectBeforeResultSlots::PlanStops() const {
  StopPlan plan;
  double seconds = 0;
  for (int reel = 0; reel < std::ssize(reels); ++reel) {
    const bool isDelayed = reel >= firstDelayedReel && reel < firstDelayedReel + std::ssize(_accelerateReels);
    seconds += stoppingInterval + (isDelayed ? _reelAccelerateInterval : 0);
    plan.stops.push_back({seconds});
  }
  return plan;
}

// Ends the sound and the mark of the previous reel before it looks at the new one, so at most one
// reel is expected at a time. An index past the last reel, or one that isn't listed, just leaves
// none expected.
void EffectBeforeResultSlots::Expect(int reel) {
  if (_expected) StopAudioEventSafely("reel_accelerate");
  if (Ref<Reel> before = std::exchange(_expected, {})) before->SetIsExpected(false);
  if (reel >= std::ssize(reels) || std::ranges::count(_accelerateReels, reel) == 0) return;
  _expected = reels[reel];
  _expected->SetIsExpected(true);
  FireAudioEventSafely("reel_accelerate");
}

void EffectBeforeResultSlots::OnReelStop(int reel) {
  // The next reel is marked as this one stops. With 3 and 4 listed, the stop of reel 2 marks reel
  // 3, the stop of 3 marks 4, and the stop of 4 ends it.
  Expect(reel + 1);
  for (Symbol* each : reels[reel]->GetVisibleSymbols()) {
    if (auto* effect = each->GetObject().Get<BeforeResultCellEffect>()) effect->Stop();
  }
  // A block of the chain gets its effect when its own first column stops, so the chain grows along
  // with the reels.
  for (const IntVector4& each : _adjcentRects) {
    Symbol* scatter = each.x == reel ? GetSymbol(each.x, each.y) : nullptr;
    if (scatter) scatter->RenderEffect("chain", renderingId);
  }
}

Task<> EffectBeforeResultSlots::RenderSingleResult(Json result) {
  // Taken before SetResult and Snap, so that a finish which they bring about isn't missed.
  Task<> finished = SpinFinishedTask();
  SetResult(ToLayout(result));
  if (AutoSnap) Snap();
  co_await finished;
}

Task<> EffectBeforeResultSlots::RenderWildReels(Json indices) {
  std::vector<int> covered = core::ToIntegerList(indices);
  // Both the effect and the loop below index the reels with these numbers, so one that is out of
  // range must be dropped first.
  std::erase_if(covered, [this](int reel) {
    if (reel >= 0 && reel < std::ssize(reels)) return false;
    LogError("EffectBeforeResultSlots", "there is no reel {} for beer", reel);
    return true;
  });
  if (covered.empty()) co_return;
  // Named by how many reels are left after the check: two give "pour_beer_hint_2".
  FireAudioEventSafely(fmt::format("pour_beer_hint_{}", covered.size()));
  co_await _reelEffects->Render(covered);
  // The symbols change only after the pouring has ended, when the laid copies are over them. With
  // three visible rows and the default name, the cells become D, D_1 and D_2.
  for (int reel : covered) {
    std::vector<std::string> cells{wildReel};
    for (int row = 1; row < reels[reel]->VisibleRows(); ++row)
      cells.push_back(fmt::format("{}_{}", wildReel, row));
    reels[reel]->Reset(cells);
  }
}

Task<> EffectBeforeResultSlots::RenderWildStickys(Json positions) {
  const std::vector<core::IntVector2> cells = core::ToIntVector2List(positions);
  if (cells.empty()) co_return;
  co_await MakeSequence()
      .Append(Showing(_wildStickysAnimationGO))
      .Wait(_wildStickysAnimationDuration)
      .Append(Hiding(_wildStickysAnimationGO));
  co_await _wildStickys->RenderSymbols(cells);
  for (core::IntVector2 each : cells) {
    const Symbol* covered = GetSymbol(each.x, each.y);
    // Only a symbol of a single cell is swapped. A longer one that reaches into the cell stays as
    // it is under the cover.
    if (covered && covered->Length() == 1) SwapSymbol(*this, each, wild, 0);
  }
}

Task<> EffectBeforeResultSlots::RenderLines(Json lines) {
  if (PositionsOf(lines).empty()) co_return;
  RenderWinning(lines);
  co_await Seconds(1);
}

// It goes on for a while when this has ended.
Task<> EffectBeforeResultSlots::RenderCelebrateSymbols(Json event) {
  std::vector<core::IntVector2> positions;
  std::vector<std::string> names;
  for (core::IntVector2 each : core::ToIntVector2List(event["scatters"])) {
    const Symbol* symbol = GetSymbol(each.x, each.y);
    if (!symbol) continue;
    positions.push_back(each);
    // Added together with its position, so that the two lists stay in step when a cell without a
    // symbol is skipped.
    names.push_back(symbol->Name() + "_celebrate");
  }
  if (positions.empty()) co_return;
  auto clear = [this] { _celebrateSymbols->Clear(); };
  // Not awaited: the copies go one second after the laying has ended, while this task is over
  // after its own second.
  _celebrateSymbols->RenderSymbols(positions, names).Wait(1).Append({*this, clear});
  co_await Seconds(1);
}

Task<> EffectBeforeResultSlots::RenderFreeSpinBegin(Json event) {
  Notify("free_spin_begin", "free_spin_begin", event["times"].Text());
  co_await ActiveForDurationEffect(*_dataSource, _freeSpinBeginEffect, _freeSpinBeginEffectDuration,
                                   "free_spin_bgm");
  // The music and the look change only once the opening effect has had its time.
  StopAudioEventSafely("normal_bgm");
  FireAudioEventSafely("freespin_ring");
  look->Show(anyFreeMode);
}

void EffectBeforeResultSlots::HandleFreeSpinEnd(const Json& event) {
  _purpleStickys->Clear();
  // A missing "total_win" counts as 0 and so gets the text for no win.
  const int64_t win = core::GetLong(event, "total_win", 0);
  Notify("free_spin_end", win < 1 ? "Widgets/free_spin_end_with_no_win" : "Widgets/free_spin_end",
         core::ToThousandFormatString(win));
  StopAudioEventSafely("free_spin_bgm");
  look->ShowNormal();
}

TweenSequence EffectBeforeResultSlots::RenderPurpleStickys(const Json& holder) {
  const std::vector<core::IntVector2> positions = core::ToIntVector2List(holder["purple_stickys"]);
  std::vector<std::string> names;
  for (core::IntVector2 each : positions) {
    // A sticky in the top row is "half" when the cell below it has one too, and one in the last
    // row is "half" in any case. With three rows, stickys on rows 0, 1 and 2 of a reel become
    // half, whole, half; one on row 0 alone is whole. The row count of the first reel stands for
    // all.
    const bool isCut = each.y == 0 && std::ranges::count(positions, core::IntVector2(each.x, 1)) > 0;
    names.push_back(isCut || each.y == reels[0]->VisibleRows() - 1 ? "half" : "whole");
  }
  return _purpleStickys->RenderSymbols(positions, names);
}

void EffectBeforeResultSlots::Notify(const std::string& key, std::string_view term,
                                     const std::string& number) {
  _widgets->Resolve<MessageNotifier>(key).SetMessage(core::Localized(term, {{"{N}", number}}));
}

}  // namespace tidewheel::hedgehog_arms
