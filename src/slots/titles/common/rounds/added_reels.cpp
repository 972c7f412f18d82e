/*
 * Plays rounds that each bring one more reel into view. RenderRespin sets an extra reel turning
 * and slides the board, RenderRespinResult lands that reel and resumes the flow, and
 * RenderSpinFinish slides the board home. The round's number picks both its data and its reel, so
 * RenderSpinAsync lets through no more rounds than there are extra reels.
 */
#include "slots/titles/common/rounds/added_reels.h"

#include "engine/base/log.h"
#include "engine/ui/show_tweens.h"
#include "slots/legacy/scenery/audio_helper.h"

namespace tidewheel::legacy {

RenderTaskRef AddReelSlots::RenderSpinAsync(const Json& spinData) {
  if (spinData["rounds"].Size() <= extraReels.size()) return Slots::RenderSpinAsync(spinData);
  LogError("AddReelSlots", "{} rounds for {} added reels", spinData["rounds"].Size(), extraReels.size());
  const Json shown = spinData.Copy();
  while (shown["rounds"].Size() > extraReels.size()) shown["rounds"].RemoveAt(extraReels.size());
  return Slots::RenderSpinAsync(shown);
}

void AddReelSlots::RenderRoundWinSymbols(const TweenSequence& sequence, int round) {
  auto show = [this, winners = core::ToIntVector2List(Data()["rounds"][round]["win_symbols"])] {
    RenderWinningSymbols(winners);
  };
  sequence.Append({*this, show}).Wait(2);
}

Tween AddReelSlots::SlideTo(int reels, double seconds) {
  // The target is counted from the board's first place, not its present one: SlideTo(2) ends two
  // widths from there, and SlideTo(0) at home.
  return TweenLocalX(board, _originX + static_cast<float>(reels) * reelWidth * canvasUnits, seconds);
}

TweenSequence AddReelSlots::RenderRespin(int round) {
  auto start = [this, round] {
    extraReels[round]->Spin();
    FireAudioEventSafely("new_reel");
  };
  return MakeSequence().Append({*this, start}).Append(SlideTo(round + 1, stepTime));
}

void AddReelSlots::RenderRespinResult(int round, core::Resume resume) {
  Reel& reel = *extraReels[round];
  reel.SetResult(FromJson<std::vector<std::string>>(Data()["rounds"][round]["add_reel"]));
  auto rest = [this, resume = std::move(resume)] { MakeSequence().Wait(0.3).Append({*this, resume}); };
  // The callback is in place before Stop, so the landing can't be missed.
  reel.OnceSpinFinished({*this, rest});
  reel.Stop();
}

TweenSequence AddReelSlots::RenderSpinFinish() {
  // The way back takes as long as all steps out: after 3 rounds at 0.5 seconds, 1.5 seconds.
  return MakeSequence().Wait(0.3).Append(SlideTo(0, stepTime * static_cast<float>(RoundCount())));
}

void AddReelSlotsLayout::SetupPosition(const Slots& machine) {
  SlotsLayout::SetupPosition(machine);
  if (machine.Reels().empty()) return;
  // If the first reel is at 0 and the width comes to 130, the extra ones go to -130, -260 and so
  // on.
  const float apart = reelWidth * canvasUnits;
  const Vector3 first = machine.Reels()[0]->GetObject().LocalPosition();
  PlaceInRow(machine.ExtraReels(), {first.x - apart, first.y}, -apart);
}

}  // namespace tidewheel::legacy
