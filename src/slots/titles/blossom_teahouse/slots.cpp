/*
 * Puts together the sequences in which columns of symbols fall, light up and explode, from what
 * the single reels return. An explosion notes its columns in _exploded, and both
 * RenderRespinResult and RenderRewards read that list at the moment they are called. So the
 * sequence of RenderExplodingReels has to have played to its end before either of them is asked
 * for.
 */
#include "slots/titles/blossom_teahouse/slots.h"

#include "engine/base/log.h"

namespace tidewheel::blossom_teahouse {

namespace {

// A third of one drop, so neighbouring columns overlap: the fourth starts one SymbolDropDuration
// after the first.
constexpr double reelInterval = BlossomDropReel::SymbolDropDuration / 3;

}  // namespace

void BlossomDropSlots::SetSymbols(const slots::Layout& layout) {
  for (size_t i = 0; i < std::min(reels.size(), layout.size()); ++i) reels[i]->SetSymbols(layout[i]);
}

TweenSequence BlossomDropSlots::RenderSpinResult(const slots::Layout& result) {
  TweenSequence all = MakeSequence();
  for (size_t i = 0; i < std::min(reels.size(), result.size()); ++i) {
    all.Insert(reelInterval * static_cast<double>(i),
               reels[i]->DropOutSymbols().Append(reels[i]->DropInSymbols(result[i])));
  }
  return all;
}

TweenSequence BlossomDropSlots::RenderWinningLines(const Json& lines) {
  // A cell that several lines share is taken once. The positions are worked out now, while the
  // lighting waits for its turn in the sequence.
  auto light = [this, cells = slots::GetUniquePositions(lines)] {
    for (core::IntVector2 each : cells) {
      if (each.x >= 0 && each.x < std::ssize(reels)) reels[each.x]->RenderWinningRow(each.y);
    }
  };
  return MakeSequence().Append({*this, light}).Wait(2);
}

void BlossomDropSlots::ClearEffects() {
  for (const Ref<BlossomDropReel>& each : reels) each->ClearEffects();
}

std::vector<Ref<BlossomDropReel>> BlossomDropSlots::ExplodedReels() const {
  std::vector<Ref<BlossomDropReel>> exploded;
  for (int each : _exploded) exploded.push_back(reels[each]);
  return exploded;
}

TweenSequence BlossomDropSlots::RenderExplodingReels(const std::vector<int>& cols) {
  TweenSequence all = MakeSequence();
  std::vector<int> exploding;
  for (int each : cols) {
    if (each < 0 || each >= std::ssize(reels)) {
      LogError("BlossomDropSlots", "there is no reel {} to explode", each);
      continue;
    }
    exploding.push_back(each);
    all.Insert(0, reels[each]->RenderExploding());
  }
  // Noted as the last step and not at once, so the earlier columns count until these have
  // exploded. Just the columns that passed the range check get in, which is why the later methods
  // index reels without another one.
  return all.Append({*this, [this, exploding] { _exploded = exploding; }});
}

TweenSequence BlossomDropSlots::RenderRespinResult(const slots::Layout& result) {
  TweenSequence all = MakeSequence();
  for (int each : _exploded) {
    // The delay goes by the column and not by its place in the list: if 1 and 4 have exploded,
    // they start after one and four intervals.
    if (each < std::ssize(result)) all.Insert(reelInterval * each, reels[each]->DropInSymbols(result[each]));
  }
  return all;
}

TweenSequence BlossomDropSlots::RenderRewards(int64_t rewards) {
  if (_exploded.empty()) throw std::runtime_error("no reels have exploded for a reward");
  TweenSequence closing = MakeSequence();
  for (const Ref<BlossomDropReel>& each : ExplodedReels()) closing.Insert(0, each->RenderExplodingEffect());
  return rewardsPanel->Show(ExplodedReels(), rewards, closing);
}

}  // namespace tidewheel::blossom_teahouse
