/*
 * Flies hearts from their cells to the shut locks and opens these, then shows added free spins.
 * The locks open from the back of the list, and both Initialize() and RenderHeartsAsync() count on
 * the open ones lying together at its end. Initialize() only opens locks, so Restore() has to shut
 * those of an earlier game first. Flights and openings are awaited one by one, while the symbols
 * that bring free spins fly together.
 */
#include "slots/titles/neon_encore/heart_slots.h"

#include <algorithm>
#include <ranges>

#include "core/data/json_fields.h"
#include "core/utils.h"
#include "engine/base/log.h"
#include "engine/platform/audio_manager.h"
#include "engine/ui/show_tweens.h"
#include "slots/legacy/scenery/showing.h"

namespace tidewheel::neon_encore {

using namespace legacy;

TweenSequence HeartLock::Unlock() {
  // The lock counts as open only after the second of waiting, when Resume() sets the flag.
  return MakeSequence()
      .Append({*this,
               [this] {
                 SetActive(_unlockEffect, true);
                 core::Utils::AudioManager().PlaySound("heart_unlock");
               }})
      .Wait(1)
      .Append({*this, [this] { Resume(); }});
}

void HeartLock::Resume() { SetUnlocked(true); }
void HeartLock::Restore() { SetUnlocked(false); }

void HeartLock::SetUnlocked(bool unlocked) {
  SetActive(_unlockEffect, false);
  SetActive(_lock, !unlocked);
  _unlocked = unlocked;
}

TweenSequence HeartFlyer::Fly(Vector3 from, Vector3 to) {
  const Ref<Object> heart = &_heart->GetObject();
  // The points are set when the step runs. From (1, 2) to (5, 6) the heart passes (1, 6).
  auto setOut = [this, from, to, heart] {
    path->Waypoint(0).SetPosition(from);
    path->Waypoint(1).SetPosition({from.x, to.y, 0});
    path->Waypoint(2).SetPosition(to);
    heart->SetActive(true);
    _heart->SetSeconds(_flyTime);
    _heart->StartMove();
  };
  // The wait equals the mover's time, so the heart is hidden as it arrives.
  return MakeSequence().Append({*this, setOut}).Wait(_flyTime).Append(Hiding(heart));
}

void ZandrellesHeartSlots::Initialize(const slots::SpinResult& lastRunSpinResult) {
  RenderInitial(lastRunSpinResult.SlotsLayoutList());
  const Json spin = lastRunSpinResult.FindEvent("spin");
  if (!core::ContainsKey(spin, "unlocked"))
    return LogWarning("ZandrellesHeartSlots", "the result doesn't say which locks are open");
  const int unlocked = core::GetIntegerAttr(spin, "unlocked");
  // With five locks and 2 unlocked, those at index 4 and 3 open. The count for take() must not be
  // negative, hence max().
  for (const Ref<HeartLock>& each : _locks | std::views::reverse | std::views::take(std::max(0, unlocked)))
    each->Resume();
}

void ZandrellesHeartSlots::Restore() {
  for (const Ref<HeartLock>& each : _locks) each->Restore();
}

Slots::Steps ZandrellesHeartSlots::CreateSpinRenderTasks() {
  return {Step(&ZandrellesHeartSlots::RenderResultWithoutFilms), Step(&ZandrellesHeartSlots::RenderHeartGame),
          Step(&ZandrellesHeartSlots::Next_RenderWin)};
}

RenderTaskRef ZandrellesHeartSlots::RenderHeartGame() {
  return slots::render_task::Create({*this, [this] { return RenderHeartsAsync(); }});
}

Task<> ZandrellesHeartSlots::RenderHeartsAsync() {
  // Counted once and then lowered with each heart: with three of five shut, the next to open is at
  // index 2.
  auto shut = std::ranges::count_if(_locks, [](auto& each) { return !each->IsUnlocked(); });
  for (core::IntVector2 cell : core::ToIntVector2List(Data()["heart_pos"])) {
    Reel* reel = FindReel(cell);
    if (shut == 0) break;
    // A cell for which no reel is found uses up no lock.
    if (!reel) continue;
    const Ref<HeartLock> lock = _locks[--shut];
    co_await _heartFlyer->Fly(reel->CellCenter(cell.y), lock->GetObject().Position());
    co_await lock->Unlock();
  }
  if (core::ContainsKey(Data(), "add_free_time"))
    co_await RenderMoreFreeSpins(core::ToIntVector2List(Data()["free_pos"]));
}

TweenSequence ZandrellesHeartSlots::RenderMoreFreeSpins(const slots::Positions& cells) {
  const TweenSequence steps = MakeSequence();
  for (Symbol* each : GetSymbols(cells))
    steps.Insert(0, _freeFlight.Fly(&each->GetObject(), _freeCenter->Position()));
  return steps.Append(Showing(_freeEffect))
      .Wait(0.3)
      .Append(TweenScale(_addFreeSpinEffect, Vector3(1, 1, 1), 0.5))
      .Wait(1)
      .Append({*this, [this] {
                 SetActive(_freeEffect, false);
                 // Back to nothing, so the text can grow again the next time.
                 TweenScale(_addFreeSpinEffect, Vector3(), 0.1);
               }});
}

}  // namespace tidewheel::neon_encore
