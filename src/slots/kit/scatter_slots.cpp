#include "slots/kit/scatter_slots.h"

#include "slots/kit/reel_variants.h"
#include "slots/legacy/scenery/audio_helper.h"
#include "slots/legacy/scenery/showing.h"

namespace tidewheel::legacy {

void ScatterSlots::BeforeSpin() {
  SetActive(scatterReelIndicator, false);
  Slots::BeforeSpin();
}

void ScatterSlots::OnReelStop(int reel) {
  if (!scatterReelIndicator) return;
  bool isWaitedFor = Plan().IsExpected(reel + 1) && reels[reel + 1]->IsSpinning();
  scatterReelIndicator->SetActive(isWaitedFor);
  if (isWaitedFor)
    scatterReelIndicator->SetLocalPosition({reels[reel + 1]->GetObject().LocalPosition().x, 0});
}

void TreasureSlots::OnReelStop(int reel) {
  ScatterSlots::OnReelStop(reel);
  if (Plan().IsExpected(reel + 1)) FireAudioEventSafely("star_reel_spin");
}

RenderTaskRef ScatterCountSlots::RenderSpinAsync(const Json& spinData) {
  RenderTaskRef task = ScatterSlots::RenderSpinAsync(spinData);
  SetReelScatterExpect();
  return task;
}

void ScatterCountSlots::SetResult(const Layout& result) {
  ScatterSlots::SetResult(result);
  SetReelScatterExpect();
}

void ScatterCountSlots::SetReelScatterExpect() {
  std::vector<ReelOutlook> outlook = GetOutlook();
  int count = 0;
  for (size_t i = 0; i < reels.size(); ++i) {
    auto& reel = dynamic_cast<OneScatterReel&>(*reels[i]);
    reel.SetWillAppear(outlook[i].hasScatter && count >= neededScatters - 1);
    count += outlook[i].hasScatter;
    reel.SetAppeared(count, count > 1);
  }
}

}  // namespace tidewheel::legacy
