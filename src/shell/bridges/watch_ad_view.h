#pragma once

#include "engine/controls/button.h"
#include "engine/inject/injected.h"
#include "shell/bridges/ads_facade.h"

namespace tidewheel::shell {

// A button for a video that is worth a reward. It is there while there is such a video.
class WatchAdView : public Component {
 public:
  // Plays when the reward is there, before the balance changes.
  void SetRenderReceiveEffect(AdsFacade::RewardEffect effect) { _receiveEffect = std::move(effect); }

 private:
  void Started() override;

  std::string placement = "free_bonus";
  Ref<Button> watchAd;
  Injected<IAdsSdk> _ads;
  Injected<AdsFacade> _adsFacade;
  AdsFacade::RewardEffect _receiveEffect;

  BOOST_DESCRIBE_CLASS(WatchAdView, (Component), (), (), (placement, watchAd, _ads, _adsFacade))
};

// The same, but once used it doesn't come back.
class WatchAdViewOnce : public Component {
 private:
  void Started() override;
  Task<> ShowEffectAsync();

  std::string placement = "get_more_gems";
  Ref<Button> watchAd;
  Ref<Object> receiveEffect;  // shows for a moment when the reward is there; may be missing
  Injected<IAdsSdk> _ads;
  Injected<AdsFacade> _adsFacade;

  BOOST_DESCRIBE_CLASS(WatchAdViewOnce, (Component), (), (),
                       (placement, watchAd, receiveEffect, _ads, _adsFacade))
};

}  // namespace tidewheel::shell
