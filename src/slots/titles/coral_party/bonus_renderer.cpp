/*
 * Plays the room's bonus from one server event: the scenery moves aside, the rounds are shown one
 * after another, the best luck is announced and the scenery comes back. ReadPicks turns a round's
 * steps into checked picks, and the same picks then drive lights, chests and wheel. One show runs
 * at a time, marked by _isRendering, and a scope guard puts the room back however the show ends.
 */
#include "slots/titles/coral_party/bonus_renderer.h"

#include "engine/task/guard.h"
#include "engine/task/waits.h"
#include "slots/legacy/scenery/audio_helper.h"
#include "slots/titles/common/panels/put_back.h"

namespace tidewheel::coral_party {
namespace {

// Goes on after a failure, which is logged, but not after a cancel: then the room is being taken down.
Task<> EvenIfItFails(Task<> step) {
  // WhenEnded waits without passing on the outcome. Awaiting a cancelled step once more does pass
  // it on, so that no later round starts.
  co_await step.WhenEnded();
  if (step.Status() == TaskStatus::Cancelled) co_await step;
}

}  // namespace

void NewUnderseaBonusRenderer::Created() {
  _events->Register("bonus_result", {*this, [this](const Json& event) { return RenderBonusResult(event); }});
}

Task<> NewUnderseaBonusRenderer::RenderBonusResult(Json event) {
  while (_isRendering.Current()) co_await NextFrame();
  // Made only after the wait: a waiting event that is cancelled must not put back the show that
  // still runs. Nothing is awaited between the loop and Set(true), so two waiting events can't
  // both go on.
  const slots::PutBack after(*this, [this] {
    if (_bestLuck) _bestLuck->Close();
    chestsController->Reset();
    lightController->Reset();
    keyChain->SetActive(true);
    // Last, so that whoever waits for this finds chests and lights already reset.
    _isRendering.Set(false);
  });
  _isRendering.Set(true);
  chestsController->KeepOpenChests();
  keyChain->SetActive(false);
  co_await ShowAsync(event);
}

Task<> NewUnderseaBonusRenderer::ShowAsync(Json event) {
  MoveSeaFloors("MoveSide", "seafloor_move_side");
  co_await Seconds(1);
  mermaidAnimator->Play("ShowUp");
  legacy::FireAudioEventSafely("mermaid_show_up");
  co_await Seconds(4);

  const Json rounds = event["rounds"];
  for (size_t round = 0; round < rounds.Size(); ++round) {
    co_await EvenIfItFails(ShowRoundAsync(static_cast<int>(round), rounds[round], event["boosts"][round]));
    // Also hides the wheel of a round that broke off before its own Hide.
    wheelController->Reset();
  }

  Guard(*this, [&] { ShowBestLuck(event["best_luck"]); });
  mermaidAnimator->Play("WalkOff");
  legacy::FireAudioEventSafely("mermaid_hide");
  co_await Seconds(4);
  MoveSeaFloors("MoveIn", "seafloor_move_in");
  co_await Seconds(1);
}

// Later steps use Find and the anchors without checks, so whatever has no chest, anchor or sector,
// or comes twice, is dropped here. The sector counts on for a dropped step too: in round 1, three
// steps get sectors 1, 2 and 3, and the third keeps 3 if the second is dropped.
std::vector<PickedChest> NewUnderseaBonusRenderer::ReadPicks(int round, const Json& steps) const {
  std::vector<PickedChest> picked;
  int sector = round;
  for (const Json& step : steps) {
    const PickedChest pick{FromJson<int>(step["index"]), FromJson<int>(step["boost"]), sector++};
    if (!chestsController->Find(pick.index) || std::ranges::count(picked, pick.index, &PickedChest::index)) {
      LogError("NewUnderseaBonusRenderer", "round {} can't pick chest {}", round, pick.index);
    } else if (!chestsController->HasAnchor(pick.sector) || !wheelController->HasSector(pick.sector)) {
      LogError("NewUnderseaBonusRenderer", "there is no sector {}", pick.sector);
    } else {
      picked.push_back(pick);
    }
  }
  return picked;
}

Task<> NewUnderseaBonusRenderer::ShowRoundAsync(int round, Json steps, Json boosts) {
  const std::vector<PickedChest> picked = ReadPicks(round, steps);
  if (picked.empty()) co_return;
  co_await lightController->RenderSelect(round, picked);
  wheelController->RenderInitial(FromJson<std::vector<int>>(boosts));
  // Flight and wheel both start at 0 and take 2 seconds; then all rest for 1.
  co_await chestsController->MoveChestsTo(picked, 2).Insert(0, wheelController->Show(2)).Wait(1);
  co_await wheelController->Render(picked);
  legacy::FireAudioEventSafely("render_box_boost");
  co_await chestsController->RenderBoosts(picked).Wait(1);
  co_await chestsController->MoveChestsToOriginalPosition(picked, 2);
  co_await wheelController->Hide(2);
}

void NewUnderseaBonusRenderer::ShowBestLuck(const Json& bestLuck) {
  if (bestLuck.IsNone()) return LogError("NewUnderseaBonusRenderer", "nobody has the best luck");
  const std::string user = bestLuck["user_uuid"].Text();
  const auto bet = FromJson<int64_t>(bestLuck["bet"]);
  const auto boost = FromJson<double>(bestLuck["boost"]);
  // Stays up while the mermaid leaves, until the guard in RenderBonusResult closes it.
  _bestLuck = &_objects->Create<slots::BestLuckView>(*bestLuckWindowPref);
  _bestLuck->Show(user, bet, boost);
  legacy::FireAudioEventSafely("best_luck");
}

void NewUnderseaBonusRenderer::MoveSeaFloors(const char* state, const char* sound) {
  leftSeaFloorAnimator->Play(state);
  rightSeaFloorAnimator->Play(state);
  legacy::FireAudioEventSafely(sound);
}

}  // namespace tidewheel::coral_party
