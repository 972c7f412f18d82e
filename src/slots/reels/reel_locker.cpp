/*
 * Keeps the reels that have joined, once each, and hands out those whose Ref still holds one,
 * sorted by index. ReelCore::Covered picks a wide symbol's reels from them.
 */
#include "slots/reels/reel_locker.h"

#include "slots/reels/add_once.h"
#include "slots/reels/reel_core.h"

namespace tidewheel::slots {

void ReelLocker::Join(ReelCore& reel) { AddOnce(_reels, &reel); }

void ReelLocker::Leave(ReelCore& reel) { std::erase(_reels, Ref<ReelCore>(&reel)); }

std::vector<ReelCore*> ReelLocker::Reels() const {
  std::vector<ReelCore*> reels;
  for (const Ref<ReelCore>& each : _reels) {
    if (each) reels.push_back(each.Get());
  }
  std::ranges::sort(reels, {}, &ReelCore::Index);
  return reels;
}

}  // namespace tidewheel::slots
