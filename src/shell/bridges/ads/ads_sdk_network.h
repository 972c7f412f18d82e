#pragma once

#include <map>

#include "engine/inject/container.h"
#include "engine/stream/property.h"
#include "shell/bridges/ads/ad_network.h"
#include "shell/bridges/ads/ads_sdk.h"

namespace tidewheel::shell {

// Ads of a network. Of each kind one shows at a time: where another is asked for meanwhile, the first ends
// as a failure. One that never tells of its end counts as closed after five minutes. No video is available
// while one shows. The reward of a video may come when the next one shows already.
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
  void RewardedVideoRewarded(int video) override;
  void RewardedVideoClosed(int video) override;
  void RewardedVideoShowFailed(int video, const std::string& error) override;
  void InterstitialLoadFailed(const std::string& error) override;
  void InterstitialClosed() override;
  void InterstitialShowFailed(const std::string& error) override;

  Task<> CloseLaterAsync(Completion<bool> interstitial);
  Task<> LoadLaterAsync();
  struct Video {
    Completion<bool> end, reward;
    bool isRewarded = false;
  };
  Task<> WatchAsync(int video, Task<bool> end);
  void Uncover(int video);  // the player is back in the game, and may still be rewarded
  void End(int video, bool isShown, bool isRewarded);
  Task<> GiveUpAsync(int video);

  IAdNetwork& _network;
  Property<bool> _isRewardedVideoAvailable, _isVideoShowing;
  std::map<int, Video> _videos;  // that show, or may still be rewarded
  int _lastVideo = 0;
  Completion<bool> _interstitial;  // that shows, or showed last
};

}  // namespace tidewheel::shell
