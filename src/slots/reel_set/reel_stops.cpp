/*
 * Collects timed orders to reels in one sequence, and remembers each reel so that it can wait for
 * them to rest or snap them all early.
 */
#include "slots/reel_set/reel_stops.h"

#include <algorithm>

#include "engine/task/waits.h"

namespace tidewheel::slots {

ReelStops& ReelStops::Wait(double seconds) {
  _orders.Wait(seconds);
  return *this;
}

ReelStops& ReelStops::Stop(const Ref<Reel>& reel) {
  _orders.Append({*_reels.emplace_back(reel), [reel] { reel->Stop(); }});
  return *this;
}

ReelStops& ReelStops::Snap(const Ref<Reel>& reel) {
  _orders.Append({*_reels.emplace_back(reel), [reel] { reel->Snap(); }});
  return *this;
}

// Takes its stops by value: the coroutine may outlive the temporary that a chained call was made
// on.
Task<> ReelStops::RestAsync(ReelStops stops) {
  co_await stops._orders;
  auto rest = [&reels = stops._reels] {
    // A reel that is destroyed meanwhile counts as resting, or the wait would never end.
    return std::ranges::none_of(reels, [](const Ref<Reel>& each) { return each && each->IsSpinning(); });
  };
  if (!rest()) co_await Until(rest);
}

void ReelStops::Hurry() const {
  for (const Ref<Reel>& each : _reels) {
    if (each) each->Snap();
  }
  _orders.Kill();
}

RenderTaskRef ReelStops::AsStep(double tail) const {
  TweenSequence pause = MakeSequence().Wait(tail);
  // Held back until the reels rest, as a sequence otherwise plays by itself. It also marks the
  // step as unfinished: once it has run out or been killed, a late hurry snaps nothing.
  pause.Pause();
  auto show = [stops = *this, pause]() -> Task<> {
    co_await stops.AtRestAsync();
    pause.Play();
    co_await pause;
  };
  auto hurry = [stops = *this, pause] {
    if (pause.IsActive()) stops.Hurry();
    pause.Kill();
  };
  return render_task::Create(show, hurry);
}

}  // namespace tidewheel::slots
