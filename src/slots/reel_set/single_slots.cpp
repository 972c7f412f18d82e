/*
 * Runs a spin on a row of reels and plays the nodes around it. Created gathers the reels, numbers
 * them and collects the nodes into two pipelines, which must be filled before a spin. Spin plays
 * the first pipeline to its end and only then starts the reels; LandAsync asks them to stop and
 * waits frame by frame. RenderResult hands back the second pipeline as one sequence for the caller
 * to play.
 */
#include "slots/reel_set/single_slots.h"

#include <algorithm>

#include "engine/base/log.h"
#include "engine/task/waits.h"
#include "slots/reels/board.h"

namespace tidewheel::slots {

RenderTaskRef SingleSlotsBeforeSpinRenderNode::Render(SingleSlots& slots, const Json&) {
  return render_task::Create({slots, [&slots] {
                                for (const Ref<Reel>& reel : slots.Reels()) {
                                  reel->StopAllCellEffect();
                                  for (Symbol* each : reel->GetVisibleSymbols()) each->StopAllEffect();
                                }
                              }});
}

void SingleSlots::Created() {
  // Reels set in the scene are kept as they are. Otherwise ReelsOf lays out the boards first, so
  // that the copies they make are found and numbered too.
  if (reels.empty()) reels = ReelsOf<Reel>(GetObject());
  for (size_t i = 0; i < reels.size(); ++i) reels[i]->SetIndex(static_cast<int>(i));
  SetupRenderNodes();
}

void SingleSlots::SetupRenderNodes() {
  // The type of the pipeline decides which components are collected. Assigning replaces the old
  // content, so a second call adds no duplicates.
  auto collect = [this]<class Node>(std::vector<Ref<Node>>& pipeline) {
    const std::vector<Node*> nodes = GetObject().GetAll<Node>();
    pipeline.assign(nodes.begin(), nodes.end());
  };
  collect(beforeSpinRenderPipeline);
  collect(resultRenderPipeline);
}

bool SingleSlots::IsSpinning() const {
  return std::ranges::any_of(reels, [](const Ref<Reel>& each) { return each && each->IsSpinning(); });
}

// Callers may index the reels with what this returns. With 3 visible rows, rows 0 to 2 pass;
// halfGridMore adds one, so that row 3 passes as well.
Positions SingleSlots::SeenPositions(const Json& lines) const {
  Positions positions = GetUniquePositions(lines);
  std::erase_if(positions, [this](core::IntVector2 each) {
    const Reel* reel = FindReel(each.x, reels);
    if (!reel) return true;
    const bool isSeen = each.y >= 0 && each.y < reel->VisibleRows() + reel->halfGridMore;
    if (!isSeen) LogError("SingleSlots", "-invalid data- reel {} shows no row {}", each.x, each.y);
    return !isSeen;
  });
  return positions;
}

// A layout of the wrong size is logged but still used as far as it goes: surplus columns are
// ignored, and missing ones get an empty list.
void SingleSlots::RenderInitial(const Json& layout) {
  if (!layout.IsNone() && layout.Size() != reels.size()) {
    LogError("SingleSlots", "a layout of {} columns for {} reels", layout.Size(), reels.size());
  }
  for (const Ref<Reel>& each : reels) each->Clear();  // all, before any gets a symbol that covers several
  for (size_t i = 0; i < reels.size(); ++i)
    reels[i]->RenderInitial(i < layout.Size() ? layout[i] : Json::Array());
}

Task<> SingleSlots::BeforeSpinImp() {
  // A node is asked only when those before it have finished, so it sees what they left. One that
  // returns null is skipped.
  for (const auto& node : beforeSpinRenderPipeline) {
    if (RenderTaskRef task = node->Render(*this, {})) co_await task->Render();
  }
}

Task<> SingleSlots::Spin() {
  co_await BeforeSpinImp();
  // Floating symbols stay until the nodes before the spin have played, then go just before their
  // reel starts.
  for (const Ref<Reel>& each : reels) {
    each->ClearFloating();
    each->Spin();
  }
}

void SingleSlots::Snap() {
  for (const Ref<Reel>& each : reels) each->Snap();
}

// The wait also ends when the object is no longer active in the tree, whether or not the reels
// have come to rest.
Task<> SingleSlots::LandAsync() {
  for (const Ref<Reel>& each : reels) each->Stop();
  while (IsSpinning() && GetObject().IsActiveInTree()) co_await NextFrame();
}

RenderTaskRef SingleSlots::RenderResult(const Json& data) {
  std::vector<SequenceRenderTask::Step> steps;
  for (const auto& node : resultRenderPipeline) {
    // The step keeps its own copy of `data`, since it runs after this call. Render is called
    // within the step, not here.
    steps.push_back({*this, [this, node, data] { return node->Render(*this, data); }});
  }
  return std::make_shared<SequenceRenderTask>(std::move(steps));
}

}  // namespace tidewheel::slots
