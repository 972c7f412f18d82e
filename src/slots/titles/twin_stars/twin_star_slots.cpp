/*
 * Adds to the common slots a rising row of stop sounds, a greeting for prizes as they land, and a
 * step that turns cells into another symbol. PlanStops reads FreeMode, which has to be set before
 * the spin starts. Symbols greeted at a stop are kept until the next spin resets them.
 */
#include "slots/titles/twin_stars/twin_star_slots.h"

#include "core/data/json_fields.h"
#include "engine/tween/tweens.h"
#include "slots/legacy/scenery/audio_helper.h"
#include "slots/titles/common/cells/symbols_in_cells.h"

namespace tidewheel::twin_stars {

using namespace legacy;

TweenSequence TwinStarSlots::RenderScatter(const Json& positions) {
  for (Symbol* each : GetSymbols(core::ToIntVector2List(positions))) each->RenderEffect("scatter");
  return {};
}

bool TwinStarSlots::ContainsJackpot(const Reel& reel) const {
  std::vector<std::string> seen = reel.Result();
  // Cuts off what a result holds beyond the visible rows, so a hidden prize doesn't count.
  seen.resize(reel.VisibleRows());
  return ScatterNames{jackpotSymbolsList}.IsIn(seen);
}

StopPlan TwinStarSlots::PlanStops() const {
  const bool isInPairs = hasTwins && FreeMode == 1;
  std::vector<ReelOutlook> outlook = Outlook(reels, {});
  // Reels 1 and 4 stop together with the reel to their left.
  for (size_t i = 0; isInPairs && i < reels.size(); ++i) outlook[i].stopsWithLast = i == 1 || i == 4;
  StopPlan plan = PlanEvenStops(outlook, Times());
  for (size_t i = 0; i < reels.size(); ++i) {
    if (isInPairs && outlook[i].stopsWithLast) {
      // The second of a pair takes the sound of the first and isn't looked at itself. With pairs,
      // reels 0, 2 and 3 get the numbers 1, 3 and 5.
      plan.stops[i].sound = plan.stops[i - 1].sound;
    } else if (ContainsJackpot(*reels[i])) {
      plan.stops[i].sound = "Scatter_stop_" + std::to_string(isInPairs && i == 3 ? 5 : i + 1);
    } else {
      // The row is broken: this reel and those after it keep their even stop sounds.
      break;
    }
  }
  return plan;
}

void TwinStarSlots::OnReelStop(int reel) {
  for (Symbol* each : reels[reel]->GetVisibleSymbols()) {
    // Any name with an "S" is greeted, such as "WS" or "S10", but not the plain wild "W".
    if (each->Name().find('S') == std::string::npos) continue;
    each->RenderEffect("show_stop");
    _greeting.emplace_back(each);
  }
}

void TwinStarSlots::BeforeSpin() {
  for (const Ref<Symbol>& each : std::exchange(_greeting, {})) {
    // A symbol may be gone by now, for instance after a swap.
    if (each) each->RenderEffect("reset");
  }
  Slots::BeforeSpin();
}

Slots::Steps TwinStarSlots::CreateSpinRenderTasks() {
  if (!transforms) return Slots::CreateSpinRenderTasks();
  // The transform comes before collecting and winning, so both are shown on the changed cells.
  return {Step(&TwinStarSlots::Next_RenderResult),      Step(&TwinStarSlots::Next_RenderRespin),
          Step(&TwinStarSlots::Next_RenderIfTransform), Step(&TwinStarSlots::Next_RenderCollect),
          Step(&TwinStarSlots::Next_RenderWin),         Step(&TwinStarSlots::Next_RenderSpinFinish)};
}

RenderTaskRef TwinStarSlots::Next_RenderIfTransform() {
  const slots::Positions cells = core::ToIntVector2List(Data()["transform_pos"]);
  if (cells.empty()) return nullptr;
  auto stir = [this, cells] {
    core::Utils::AudioManager().PlaySound("transform");
    for (core::IntVector2 each : cells) AnimateSymbol(*this, each, "change");
  };
  auto swap = [this, cells, name = core::GetStringAttr(Data(), "transform_symbol")] {
    for (core::IntVector2 each : cells) SwapSymbol(*this, each, name);
  };
  TweenSequence change = MakeSequence().Append({*this, stir}).Wait(2).Append({*this, swap}).Wait(1);
  // Swaps that still run are brought to their end with this step, so they don't reach into the
  // next one.
  return slots::render_task::CreateSpeedUpByComplete(change.Append([] { Tweens::Complete(symbolSwapping); }));
}

}  // namespace tidewheel::twin_stars
