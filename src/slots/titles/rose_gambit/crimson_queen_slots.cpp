/*
 * Fits the server's layouts to the full height of the reels and brings more rows into the window
 * as free games are played. Both the initial layout and the result of a spin are filled up before
 * the base class gets them. The number of rows is worked out anew from the session's record each
 * time.
 */
#include "slots/titles/rose_gambit/crimson_queen_slots.h"

#include "engine/ui/show_tweens.h"
#include "slots/legacy/scenery/audio_helper.h"
#include "slots/legacy/scenery/showing.h"

namespace tidewheel::rose_gambit {

legacy::RenderTaskRef CrimsonQueenSlots::RenderSpinAsync(const Json& spinData) {
  // Set works even on a const Json, so without the copy the caller's event would be changed.
  const Json filled = spinData.Copy();
  filled.Set("result", ToJson(Filled(legacy::ToLayout(spinData["result"]))));
  return Slots::RenderSpinAsync(filled);
}

void CrimsonQueenSlots::RenderInitial(const legacy::Layout& layout) {
  Slots::RenderInitial(Filled(layout));
  RenderChangeRowCount();
}

legacy::Layout CrimsonQueenSlots::Filled(const legacy::Layout& layout) const {
  // With 7 rows here and 4 from the server, rows 0 to 3 are the server's and 4 to 6 stay. What
  // goes beyond the machine's own size is dropped.
  legacy::Layout filled = InitialData;
  for (size_t reel = 0; reel < std::min(filled.size(), layout.size()); ++reel)
    std::copy_n(layout[reel].begin(), std::min(filled[reel].size(), layout[reel].size()),
                filled[reel].begin());
  return filled;
}

TweenSequence CrimsonQueenSlots::RenderChangeRowCount() {
  const int played = _record->GetInteger("free_played");
  // So the fifth row comes after 4 games, the sixth after 7 and the seventh after 10.
  const int seen = played < 4 ? 4 : played < 7 ? 5 : played < 10 ? 6 : 7;
  if (std::exchange(rows, seen) == seen) return {};
  legacy::FireAudioEventSafely("change_rows");
  const Ref<Object> glow = &imgShinningBack->GetObject();
  // The squeeze is inserted at 0 and runs along with the glow. A scale of 4 / seen keeps the
  // height of the window: seven rows at 4/7 are as high as four at 1.
  return MakeSequence()
      .Append(legacy::Showing(glow))
      .Append(TweenAlpha(imgShinningBack, 1.f, 0.5))
      .Wait(1)
      .Append(TweenAlpha(imgShinningBack, 0.f, 0.5))
      .Append(legacy::Hiding(glow))
      .Insert(0, TweenScale(SlotsTransform, Vector3(1, 4.f / static_cast<float>(seen), 1), 1));
}

}  // namespace tidewheel::rose_gambit
