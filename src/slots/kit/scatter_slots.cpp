/*
 * Works out which scatters each reel is about to land, and tells the reels so that they can sound
 * right. ScatterCountSlots does this after the base class has handled a spin or a result, because
 * the outlooks are taken from the reels.
 */
#include "slots/kit/scatter_slots.h"

#include "slots/kit/reel_variants.h"
#include "slots/legacy/scenery/audio_helper.h"

namespace tidewheel::legacy {

void TreasureSlots::OnExpectationBegin() { FireAudioEventSafely("star_reel_spin"); }

RenderTaskRef ScatterCountSlots::RenderSpinAsync(const Json& spinData) {
  RenderTaskRef task = ScatterSlots::RenderSpinAsync(spinData);
  SetReelScatterExpect();
  return task;
}

void ScatterCountSlots::SetResult(const Layout& result) {
  ScatterSlots::SetResult(result);
  SetReelScatterExpect();
}

std::vector<std::vector<ReelOutlook>> ScatterCountSlots::GetOutlooks() const {
  if (kinds.empty()) return {GetOutlook()};
  std::vector<std::vector<ReelOutlook>> outlooks;
  for (const ScatterKind& each : kinds) outlooks.push_back(Outlook(reels, each));
  return outlooks;
}

void ScatterCountSlots::SetReelScatterExpect() {
  const std::vector<std::vector<ReelOutlook>> outlooks = GetOutlooks();
  std::vector<int> counts(outlooks.size());
  for (size_t i = 0; i < reels.size(); ++i) {
    const int reelsLeft = static_cast<int>(reels.size() - i) - 1;
    bool isAwaited = false;
    std::vector<std::string> sounds;
    for (size_t kind = 0; kind < outlooks.size(); ++kind) {
      if (!outlooks[kind][i].hasScatter) continue;
      // The count before this reel is compared, then raised: if three are needed, the third
      // scatter is awaited.
      isAwaited |= counts[kind]++ >= neededScatters - 1;
      // Of five reels with three needed, a first scatter on index 2 sounds (1 + 2), but on index 3
      // it doesn't (1 + 1).
      if (kind < kinds.size() && counts[kind] + reelsLeft >= neededScatters)
        sounds.push_back(kinds[kind].sound);
    }
    const int most = std::ranges::max(counts);
    // The test for the last reel comes first, as it has no i + 1 to look at.
    const bool isNextApart = reelsLeft == 0 || !outlooks[0][i + 1].stopsWithLast;
    // Throws std::bad_cast for a reel of another type.
    auto& reel = dynamic_cast<OneScatterReel&>(*reels[i]);
    reel.SetWillAppear(isAwaited && kinds.empty());
    reel.SetScatterSounds(std::move(sounds));
    reel.SetAppeared(most, most > 1 && isNextApart);
  }
}

}  // namespace tidewheel::legacy
