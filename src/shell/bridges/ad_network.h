#pragma once

#include <string>

namespace tidewheel::shell {

// What an ad network tells the app.
class IAdNetworkListener {
 public:
  virtual ~IAdNetworkListener() = default;

  virtual void RewardedVideoAvailabilityChanged(bool available) = 0;
  // Come in any order, and the first only when the player has watched enough.
  virtual void RewardedVideoRewarded() = 0;
  virtual void RewardedVideoClosed() = 0;
  virtual void RewardedVideoShowFailed(const std::string& error) = 0;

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
  virtual void ShowRewardedVideo(const std::string& placement) = 0;

  virtual void LoadInterstitial() = 0;
  virtual bool IsInterstitialReady() const = 0;
  virtual void ShowInterstitial(const std::string& placement) = 0;
};

}  // namespace tidewheel::shell
