#pragma once

#include "slots/legacy/machine/slots.h"
#include "slots/titles/hedgehog_arms/charactor_animator_driver.h"
#include "slots/titles/hedgehog_arms/laid_copies.h"

namespace tidewheel::hedgehog_arms {

// The figure pours beer over whole reels, one after the other. It stays there until it is cleared.
class ReelEffects : public Component {
 public:
  Task<> Render(std::vector<int> reels);
  void Clear() { _effects.Clear(); }

 private:
  void Created() override;
  void InstantiateSingleEffect(int reel);
  Vector3 MiddleOf(int reel) const;

  Ref<legacy::Slots> _reelLayout;
  Ref<CharactorAnimatorDriver> _charactorAnimatorDriver;
  Ref<Object> _pouringPlace;                                      // is put over the reel that it pours on
  Ref<Object> _reelEffectTemplate;                                // lies on the middle of the reel
  std::vector<float> _beforeEffectDuration, _reelEffectDuration;  // half seconds for each reel; the last
                                                                  // counts for all that follow
  std::string _singleEffectAudioEventName = "pour_beer";
  LaidCopies _effects;

  BOOST_DESCRIBE_CLASS(ReelEffects, (Component), (), (),
                       (_reelLayout, _charactorAnimatorDriver, _pouringPlace, _reelEffectTemplate,
                        _beforeEffectDuration, _reelEffectDuration, _singleEffectAudioEventName))
};

}  // namespace tidewheel::hedgehog_arms
