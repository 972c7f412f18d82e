#pragma once

#include <string>

#include "engine/stream/stream.h"

namespace tidewheel::shell {

// A video that is worth a reward.
struct RewardedVideo {
  Task<bool> end;     // when the player is back in the game; whether it was shown
  Task<bool> reward;  // whether he has earned it, which may take a minute longer
};

// Ads, as the game uses them. Each is for a placement, the place in the game where it shows, such as
// "free_bonus". Placements have limits: a player doesn't get any number of ads there.
class IAdsSdk {
 public:
  virtual ~IAdsSdk() = default;

  // The stream tells now, and whenever it may have changed.
  virtual bool IsRewardedVideoAvailable(const std::string& placement) const = 0;
  virtual Stream<bool> IsRewardedVideoAvailableObservable(std::string placement) const = 0;
  virtual RewardedVideo ShowRewardedVideo(const std::string& placement) = 0;

  // All others. Ends as a video does.
  virtual bool IsInterstitialAdAvailable(const std::string& placement) const = 0;
  virtual Task<bool> ShowInterstitialAsync(std::string placement) = 0;
};

// For devices without ads.
class AdsSdkDisabled : public IAdsSdk, public Scoped {
 public:
  bool IsRewardedVideoAvailable(const std::string&) const override { return false; }
  Stream<bool> IsRewardedVideoAvailableObservable(std::string) const override { return Single(false); }
  RewardedVideo ShowRewardedVideo(const std::string&) override {
    Completion<bool> no;
    no.Set(false);
    return {no.GetTask(), no.GetTask()};
  }
  bool IsInterstitialAdAvailable(const std::string&) const override { return false; }
  Task<bool> ShowInterstitialAsync(std::string) override { co_return false; }
};

}  // namespace tidewheel::shell
