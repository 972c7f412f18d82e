#pragma once

#include "engine/inject/container.h"
#include "engine/stream/property.h"
#include "shell/bridges/ad_network.h"
#include "shell/bridges/ads_sdk.h"

namespace tidewheel::shell {

// Ads of a network. Of each kind one shows at a time: where another is asked for meanwhile, the first ends
// as a failure.
class AdsSdkNetwork : public IAdsSdk, public Scoped, public IDisposable, private IAdNetworkListener {
 public:
  explicit AdsSdkNetwork(IAdNetwork& network);
  void Dispose() override { _network.Stop(); }

  bool IsRewardedVideoAvailable(const std::string& placement) const override;
  Stream<bool> IsRewardedVideoAvailableObservable(std::string placement) const override;
  RewardedVideo ShowRewardedVideo(const std::string& placement) override;

  bool IsInterstitialAdAvailable(const std::string& placement) const override;
  Task<bool> ShowInterstitialAsync(std::string placement) override;

 private:
  void RewardedVideoAvailabilityChanged(bool available) override { _isRewardedVideoAvailable.Set(available); }
  void RewardedVideoRewarded() override;
  void RewardedVideoClosed() override;
  void RewardedVideoShowFailed(const std::string& error) override;
  void InterstitialLoadFailed(const std::string& error) override;
  void InterstitialClosed() override;
  void InterstitialShowFailed(const std::string& error) override;

  Task<> LoadLaterAsync();
  Task<> GiveUpAsync(Completion<bool> reward);

  IAdNetwork& _network;
  Property<bool> _isRewardedVideoAvailable;
  // The ads that show, or showed last.
  Completion<bool> _rewardedVideo, _reward, _interstitial;
  bool _isRewarded = false;
};

}  // namespace tidewheel::shell
