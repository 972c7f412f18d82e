#include "slots/reel_set/render_nodes.h"

#include "engine/task/waits.h"
#include "slots/reels/win_positions.h"

namespace tidewheel::slots {
namespace {

constexpr double afterLastReel = 0.8;  // seconds

Task<> AtRestAsync(Ref<SingleSlots> slots) {
  co_await Until([slots] { return !slots || !slots->IsSpinning(); });
}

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
  if (!_fastSpinManager) return;
  _fastSpinManager->FastModeObservable()
      .Subscribe([this](FastMode mode) { _fastMode = mode; })
      .EndWith(*this);
}

RenderTaskRef SingleSlotsStopRenderNode::Render(SingleSlots& slots, const Json&) {
  TweenSequence stops = MakeSequence(), tail = MakeSequence().Wait(afterLastReel);
  tail.Pause();
  if (_fastMode == 2) {
    stops.Append({slots, [&slots] { slots.Snap(); }});
  } else {
    if (_fastMode != 1) stops.Wait(slots.StoppingDelay());
    for (const Ref<Reel>& reel : slots.Reels()) {
      if (reel->IsSpinning()) stops.Append({*reel, [reel] { reel->Stop(); }}).Wait(slots.StoppingInterval());
    }
  }
  auto show = [&slots, stops, tail]() -> Task<> {
    co_await stops;
    if (slots.IsSpinning()) co_await AtRestAsync(&slots);
    tail.Play();
    co_await tail;
  };
  auto hurry = [set = Ref(&slots), stops, tail] {
    if (set && tail.IsActive()) set->Snap();
    stops.Kill();
    tail.Kill();
  };
  return render_task::Create({slots, show}, hurry);
}

RenderTaskRef SingleSlotsWinningRenderNode::Render(SingleSlots& slots, const Json& data) {
  return render_task::Create({slots, [&slots, lines = data["lines"]] {
                                for (Symbol* each :
                                     GetUniqueSymbols(GetUniquePositions(lines), slots.Reels())) {
                                  each->RenderEffect("winning");
                                }
                              }});
}

}  // namespace tidewheel::slots
