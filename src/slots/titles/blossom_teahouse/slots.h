#pragma once

#include "core/data/int_vector2.h"
#include "slots/framework/spins/spin_result.h"
#include "slots/reels/win_positions.h"
#include "slots/titles/blossom_teahouse/rewards_panel.h"

namespace tidewheel::blossom_teahouse {

// Reels whose symbols fall. Whole reels can explode; what fills them again, and the panel over them, go by
// those that have exploded last. Reels and cells that aren't there are left out.
class BlossomDropSlots : public Component {
 public:
  void SetSymbols(const slots::Layout& layout);
  TweenSequence RenderSpinResult(const slots::Layout& result);
  // The cells of these lines light up, and stay so until ClearEffects or until others fall in.
  TweenSequence RenderWinningLines(const Json& lines);
  void ClearEffects();

  TweenSequence RenderExplodingReels(const std::vector<int>& cols);
  TweenSequence RenderRespinResult(const slots::Layout& result);
  TweenSequence RenderRewards(int64_t rewards);

 private:
  std::vector<Ref<BlossomDropReel>> ExplodedReels() const;

  std::vector<Ref<BlossomDropReel>> reels;  // from left to right
  Ref<BlossomDropRewardsPanel> rewardsPanel;
  std::vector<int> _exploded;

  BOOST_DESCRIBE_CLASS(BlossomDropSlots, (Component), (), (), (reels, rewardsPanel))
};

}  // namespace tidewheel::blossom_teahouse
