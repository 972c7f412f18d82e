#pragma once

#include "engine/ui/graphics/alpha_group.h"
#include "engine/ui/graphics/text.h"
#include "slots/titles/blossom_teahouse/reel.h"

namespace tidewheel::blossom_teahouse {

// Comes down over some reels, opens its doors on a film, and shows an amount.
class BlossomDropRewardsPanel : public Component {
 public:
  // It takes the place and width of the reels, which lie side by side. `closing` plays before it fades.
  TweenSequence Show(const std::vector<Ref<BlossomDropReel>>& reels, int64_t rewards,
                     const TweenSequence& closing);

 private:
  void Cover(const std::vector<Ref<BlossomDropReel>>& reels);
  static void SetDoor(Object& door, float side);

  Ref<Object> content;  // what slides in
  Ref<AlphaGroup> contentGroup;
  Ref<Object> videoPlayer;  // plays while it is shown
  Ref<Text> text;
  Ref<Object> leftDoor, rightDoor;

  BOOST_DESCRIBE_CLASS(BlossomDropRewardsPanel, (Component), (), (),
                       (content, contentGroup, videoPlayer, text, leftDoor, rightDoor))
};

}  // namespace tidewheel::blossom_teahouse
