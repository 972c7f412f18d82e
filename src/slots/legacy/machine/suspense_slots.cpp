/*
 * Plans the stops of a spin around its scatters, and plays what the player sees while one is
 * missing and when enough have landed. PlanStops marks the reels to wait for; OnExpectationBegin
 * and OnExpectationEnd start and complete the pulsing by the same renderingId. RenderSpinFinish
 * and RenderScatter both lead to ShowScatters.
 */
#include "slots/legacy/machine/suspense_slots.h"

#include <algorithm>

#include "core/data/json_fields.h"
#include "engine/tween/tweens.h"
#include "slots/legacy/scenery/audio_helper.h"

namespace tidewheel::legacy {

StopPlan SuspenseSlots::PlanStops() const {
  std::vector<ReelOutlook> outlook = Outlook(reels, {{scatter}});
  StopPlan plan = PlanEvenStops(outlook, Times());
  int scatters = 0, reelsLeft = static_cast<int>(reels.size());
  double waited = 0;
  for (size_t i = 0; i < reels.size(); ++i) {
    ReelStop& stop = plan.stops[i];
    stop.isExpected = reels[i]->IsTurning() && !outlook[i].stopsWithLast && scatters == neededScatters - 1;
    // The waits add up and move the later stops too: with scatters on reels 0 and 1 only, reels 2,
    // 3 and 4 stop one, two and three waits later.
    if (stop.isExpected) waited += stoppingDelayWatingLastScatter;
    stop.seconds += waited;
    --reelsLeft;
    if (!outlook[i].hasScatter) continue;
    // Of 5 reels, a first scatter on reel 2 gives 1 + 2 = 3 and sounds; on reel 3, 1 + 1 = 2 is
    // too few, and the plain sound stays.
    bool isHopeLeft = ++scatters + reelsLeft >= neededScatters;
    if (isHopeLeft) stop.sound = "Scatter_stop_" + std::to_string(scatters);
  }
  return plan;
}

void SuspenseSlots::OnExpectationBegin() {
  FireAudioEventSafely("wait_scatter");
  for (Symbol* each : LandedScatters()) each->RenderScatter(untilCompleted, renderingId);
}

void SuspenseSlots::OnExpectationEnd() {
  FireAudioEventSafely("stop_wait_scatter");
  Tweens::Complete(renderingId);
}

std::vector<Symbol*> SuspenseSlots::LandedScatters() const {
  std::vector<Symbol*> found;
  for (const Ref<Reel>& reel : reels) {
    if (reel->IsSpinning()) continue;
    for (Symbol* each : reel->GetVisibleSymbols()) {
      if (each->Name() == scatter) found.push_back(each);
    }
  }
  return found;
}

TweenSequence SuspenseSlots::RenderScatter(const Json& positions) {
  // The positions are looked up when this step runs, not when the sequence is made.
  return MakeSequence()
      .Append({*this, [this, positions] { ShowScatters(GetSymbols(core::ToIntVector2List(positions))); }})
      .Wait(3);
}

TweenSequence SuspenseSlots::RenderSpinFinish() {
  constexpr double shown = 1.2;  // seconds, before what they bring
  std::vector<Symbol*> scatters = LandedScatters();
  if (std::ssize(scatters) < neededScatters) return {};
  ShowScatters(scatters);
  return MakeSequence().Wait(shown);
}

void SuspenseSlots::ShowScatters(const std::vector<Symbol*>& scatters) {
  // Scatters that are all on the stage already go on as they are.
  if (winStage && std::ranges::all_of(scatters, [&](Symbol* each) { return winStage->Has(*each); })) return;
  StopWinRendering();
  ShowOnStage(scatters);
  for (Symbol* each : scatters) each->RenderScatter(untilCompleted, renderingId);
}

}  // namespace tidewheel::legacy
