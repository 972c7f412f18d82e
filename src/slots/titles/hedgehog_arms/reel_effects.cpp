/*
 * Pours over the given reels in turn: the figure is moved over a reel, its animation is awaited,
 * and then a copy of the template is laid on the reel's middle and given its own time. The copies
 * outlive Render and go only with Clear.
 */
#include "slots/titles/hedgehog_arms/reel_effects.h"

#include <algorithm>

#include "engine/base/log.h"
#include "engine/task/waits.h"
#include "slots/legacy/scenery/audio_helper.h"
#include "slots/titles/common/panels/put_back.h"

namespace tidewheel::hedgehog_arms {
namespace {

constexpr const char* pouring = "reel_effect";  // the value of the figure's animator: the reel, from 1
constexpr int none = -1;

// Doubles the entry, as the lists hold half seconds. With {1, 1.5}, reel 0 gets 2 seconds and
// every later reel 3; an empty list gives 0.
double SecondsFor(const std::vector<float>& halves, int reel) {
  return halves.empty() ? 0 : 2 * halves[std::min<size_t>(reel, halves.size() - 1)];
}

}  // namespace

void ReelEffects::Created() {
  legacy::SetActive(_reelEffectTemplate, false);
  _charactorAnimatorDriver->InterruptAndSetInteger(pouring, none);
}

Vector3 ReelEffects::MiddleOf(int reel) const {
  const legacy::Reel& at = *_reelLayout->Reels()[reel];
  return (at.CellCenter(0) + at.CellCenter(at.VisibleRows() - 1)) * 0.5f;
}

Task<> ReelEffects::Render(std::vector<int> reels) {
  const slots::PutBack rest(*this,
                            [this] { _charactorAnimatorDriver->InterruptAndSetInteger(pouring, none); });
  for (int reel : reels) {
    LogInfo("ReelEffects", "wild reel : {}", reel);
    if (_pouringPlace) {
      // Only x follows the reel; height and depth stay as they were set up.
      const Vector3 place = _pouringPlace->Position();
      _pouringPlace->SetPosition({MiddleOf(reel).x, place.y, place.z});
    }
    co_await _charactorAnimatorDriver->InterruptAndPlayAnimation(pouring, reel + 1,
                                                                 SecondsFor(_beforeEffectDuration, reel));
    // The figure rests while the laid effect plays, before it turns to the next reel.
    _charactorAnimatorDriver->InterruptAndSetInteger(pouring, none);
    InstantiateSingleEffect(reel);
    co_await Seconds(SecondsFor(_reelEffectDuration, reel));
  }
}

void ReelEffects::InstantiateSingleEffect(int reel) {
  _effects.Lay(*_reelEffectTemplate, GetObject(), MiddleOf(reel));
  legacy::FireAudioEventSafely(_singleEffectAudioEventName);
}

}  // namespace tidewheel::hedgehog_arms
