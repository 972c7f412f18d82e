/*
 * Plays the rounds of a result by reading their fields from its JSON. A round adds its held
 * symbols to the sequence handed in, starts the reels that have something to respin, and then sets
 * what they land on. The round number ties these calls together; no state is kept here between
 * them.
 */
#include "slots/titles/common/rounds/sticky_slots.h"

#include <algorithm>

#include "slots/legacy/scenery/audio_helper.h"

namespace tidewheel::legacy {

bool StickyRoundSlots::IsRespinValid(const Layout& respin) {
  return std::ranges::any_of(respin, [](const auto& reel) { return !reel.empty(); });
}

void StickyRoundSlots::RenderRoundWinSymbols(const TweenSequence& sequence, int round) {
  sequence.Append(RenderSticky(Round(round)["sticky_symbols"]));
}

TweenSequence StickyRoundSlots::RenderRespin(int round) {
  const Layout respin = ToLayout(Round(round)["respin"]);
  if (!IsRespinValid(respin)) return {};
  return MakeSequence().Append({*this, [this, respin] { Respin(respin); }});
}

void StickyRoundSlots::RenderRespinResult(int round, core::Resume resume) {
  // Where no reel was started, no spin would end to call resume, so the round goes on at once.
  if (std::ranges::none_of(reels, [](const Ref<Reel>& each) { return each->IsSpinning(); })) return resume();
  SetResult(ToLayout(Round(round)["respin"]));
  OnceSpinFinished({*this, std::move(resume)});
}

TweenSequence StickyRoundSlots::RenderSpinFinish() {
  if (RoundCount() == 0) return {};
  auto show = [this] {
    RenderAllWinningPositions();
    FireAudioEventSafely("win");
  };
  return MakeSequence().Append({*this, show}).Wait(1);
}

void StickyWinSlots::RenderRoundWinSymbols(const TweenSequence& sequence, int round) {
  StickyRoundSlots::RenderRoundWinSymbols(sequence, round);
  sequence.Append(RenderCollect(Round(round)["collect_symbols"]));
}

void StickyWinSlots::RenderRespinResult(int round, core::Resume resume) {
  // Of three rounds, 0 and 1 read their own offset and 2 that of the whole result. It is set first
  // because the base method may resume at once.
  const Json offset = round + 1 == RoundCount() ? Data()["offset"] : Round(round)["offset"];
  if (!offset.IsNone()) SetOffset(FromJson<std::vector<bool>>(offset));
  StickyRoundSlots::RenderRespinResult(round, std::move(resume));
}

TweenSequence MegaStickySlots::RenderSpinFinish() {
  return MakeSequence().Append(StickyRoundSlots::RenderSpinFinish()).Wait(0.2);
}

}  // namespace tidewheel::legacy
