/*
 * Shows a result in three steps: hand out the columns, stop the reels, light the winning symbols.
 * Each Render returns a task that does the work later, so the tasks hold their own part of the
 * data.
 */
#include "slots/reel_set/render_nodes.h"

#include "slots/reel_set/reel_stops.h"
#include "slots/reels/win_positions.h"

namespace tidewheel::slots {
namespace {

constexpr double afterLastReel = 0.8;  // seconds

}  // namespace

RenderTaskRef SingleSlotsSetResultNode::Render(SingleSlots& slots, const Json& data) {
  auto give = [&reels = slots.Reels(), columns = data["result"]] {
    if (columns.Size() < reels.size()) {
      LogError("SingleSlots", "a result of {} columns for {} reels", columns.Size(), reels.size());
    }
    for (size_t i = 0; i < reels.size(); ++i) reels[i]->SetResult(columns[i]);
  };
  return render_task::Create({slots, give});
}

void SingleSlotsStopRenderNode::Created() {
  // With no manager bound, the mode stays 0, the slowest.
  if (!_fastSpinManager) return;
  _fastSpinManager->FastModeObservable()
      .Subscribe([this](FastMode mode) { _fastMode = mode; })
      .EndWith(*this);
}

RenderTaskRef SingleSlotsStopRenderNode::Render(SingleSlots& slots, const Json&) {
  ReelStops stops;
  // With a delay of 0.5, an interval of 0.2 and three reels, mode 0 stops them at 0.5, 0.7 and 0.9
  // s, mode 1 at 0, 0.2 and 0.4 s, and mode 2 snaps them all at once.
  if (_fastMode != 1 && _fastMode != 2) stops.Wait(slots.StoppingDelay());
  for (const Ref<Reel>& reel : slots.Reels()) {
    // A reel that rests already gets no order and no interval, so it doesn't hold up the others.
    if (!reel->IsSpinning()) continue;
    _fastMode == 2 ? stops.Snap(reel) : stops.Stop(reel).Wait(slots.StoppingInterval());
  }
  return stops.AsStep(afterLastReel);
}

RenderTaskRef SingleSlotsWinningRenderNode::Render(SingleSlots& slots, const Json& data) {
  auto light = [&slots, lines = data["lines"]] {
    for (Symbol* each : GetUniqueSymbols(slots.SeenPositions(lines), slots.Reels()))
      each->RenderEffect("winning");
  };
  return render_task::Create({slots, light});
}

}  // namespace tidewheel::slots
