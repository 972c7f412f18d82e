#pragma once

#include "engine/controls/button.h"
#include "engine/inject/injected.h"
#include "shell/bridges/ads/ads_facade.h"

namespace tidewheel::shell {

// A button for a video that is worth a reward. It is there while there is such a video.
class WatchAdView : public Component {
 public:
  // Plays when the reward is there, before the balance changes. Otherwise the scene's own effect does.
  void SetRenderReceiveEffect(AdsFacade::RewardEffect effect) { _receiveEffect = std::move(effect); }

 protected:
  void Started() override;
  virtual void ShowWhileAvailable();

  std::string placement = "free_bonus";
  Injected<IAdsSdk> _ads;

 private:
  void Watch();
  Task<> ShowEffectAsync();

  Ref<Button> watchAd;
  Ref<Object> receiveEffect;  // shows for a moment; may be missing
  Injected<AdsFacade> _adsFacade;
  AdsFacade::RewardEffect _receiveEffect;

  BOOST_DESCRIBE_CLASS(WatchAdView, (Component), (), (placement, _ads), (watchAd, receiveEffect, _adsFacade))
};

// The same, but it asks for a video only once, and doesn't come back.
class WatchAdViewOnce : public WatchAdView {
 public:
  WatchAdViewOnce() { placement = "get_more_gems"; }

 private:
  void ShowWhileAvailable() override;

  BOOST_DESCRIBE_CLASS(WatchAdViewOnce, (WatchAdView), (), (), ())
};

}  // namespace tidewheel::shell
