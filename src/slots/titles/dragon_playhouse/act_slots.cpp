/*
 * Holds what the states with steps of their own share: filling the reels and keeping the winners
 * moving. StartWinLoop gathers the winning objects and starts a loop that replays them; Spin stops
 * it and sends them back to idle.
 */
#include "slots/titles/dragon_playhouse/act_slots.h"

#include "engine/animate/animator.h"
#include "engine/task/waits.h"

namespace tidewheel::dragon_playhouse {

void ActSlots::RenderInitial(const Json& initialData) {
  const Json columns = initialData[initialData["symbols"].IsNone() ? "result" : "symbols"];
  for (const Ref<slots::Reel>& reel : Reels()) {
    reel->RenderInitial(columns[reel->Index()].IsNone() ? Json::Array() : columns[reel->Index()]);
  }
}

// The order matters: the loop must not play "Playing" again after "Idle", and "Idle" still needs
// the list that is cleared next.
Task<> ActSlots::Spin() {
  _winLoop.Cancel();
  PlayOnWinners("Idle");
  _winners.clear();
  return SingleSlots::Spin();
}

void ActSlots::SetResult(const Json& data) {
  for (const Ref<slots::Reel>& reel : Reels()) reel->SetResult(data["result"][reel->Index()]);
}

bool ActSlots::StartWinLoop(const Json& data) {
  if (data["lines"].Size() == 0) return false;
  for (auto [reel, row] : SeenPositions(data["lines"])) {
    const slots::Symbol* symbol = Reels()[reel]->GetSymbol(row);
    Object* standIn = StandIn(reel, row);
    if (standIn || symbol) slots::AddOnce(_winners, standIn ? standIn : &symbol->GetObject());
  }
  _winLoop.Cancel();
  _winLoop = LoopAsync();
  return true;
}

Task<> ActSlots::LoopAsync() {
  while (true) {
    PlayOnWinners("Playing");
    co_await Seconds(2);
  }
}

void ActSlots::PlayOnWinners(std::string_view state) const {
  for (const Ref<Object>& each : _winners) {
    // A winner may have been destroyed before the next spin sets it to idle, as happens to wilds
    // that have dropped.
    if (each) each->FindChild("WinningAni")->Get<Animator>()->Play(state);
  }
}

}  // namespace tidewheel::dragon_playhouse
