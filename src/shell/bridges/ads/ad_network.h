#pragma once

#include <string>

namespace tidewheel::shell {

// What an ad network tells the app.
class IAdNetworkListener {
 public:
  virtual ~IAdNetworkListener() = default;

  virtual void RewardedVideoAvailabilityChanged(bool available) = 0;
  // Each names its video. They come in any order, and the first only when the player has watched enough.
  virtual void RewardedVideoRewarded(int video) = 0;
  virtual void RewardedVideoClosed(int video) = 0;
  virtual void RewardedVideoShowFailed(int video, const std::string& error) = 0;

  virtual void InterstitialLoadFailed(const std::string& error) = 0;
  virtual void InterstitialClosed() = 0;
  virtual void InterstitialShowFailed(const std::string& error) = 0;
};

// An ad network's library for phones. It loads rewarded videos by itself, interstitials when it is told to.
class IAdNetwork {
 public:
  virtual ~IAdNetwork() = default;

  virtual void Start(IAdNetworkListener& listener) = 0;
  virtual void Stop() = 0;  // the listener hears no more

  // Whether the player has had as many ads there as he may, for now.
  virtual bool IsPlacementCapped(const std::string& placement) const = 0;
  // The number is the caller's name for this video.
  virtual void ShowRewardedVideo(const std::string& placement, int video) = 0;

  virtual void LoadInterstitial() = 0;
  virtual bool IsInterstitialReady() const = 0;
  virtual void ShowInterstitial(const std::string& placement) = 0;
};

}  // namespace tidewheel::shell
