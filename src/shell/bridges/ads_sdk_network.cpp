/*
 * Turns the callbacks of an ad network into tasks and a stream that callers can await. A show call
 * ends the completions of the show before it with false, puts fresh ones in their place, and the
 * callbacks settle those. A rewarded video has two results, its end and its reward, and the
 * network may report them in either order. Interstitials are loaded ahead: at the start, after one
 * closes, and a while after a failed load.
 */
#include "shell/bridges/ads_sdk_network.h"

#include "engine/base/log.h"
#include "engine/stream/combine.h"
#include "engine/stream/timers.h"
#include "engine/task/waits.h"

namespace tidewheel::shell {
namespace {

constexpr const char* who = "AdsSdkNetwork";
constexpr double loadPause = 20;          // seconds, after a failure
constexpr double capCheckPause = 5 * 60;  // nobody tells when a placement is free again
constexpr double latestReward = 60;       // may come so long after the end of its video

}  // namespace

AdsSdkNetwork::AdsSdkNetwork(IAdNetwork& network) : _network(network) {
  network.Start(*this);
  network.LoadInterstitial();
}

bool AdsSdkNetwork::IsRewardedVideoAvailable(const std::string& placement) const {
  return _isRewardedVideoAvailable.Current() && !_network.IsPlacementCapped(placement);
}

Stream<bool> AdsSdkNetwork::IsRewardedVideoAvailableObservable(std::string placement) const {
  auto check = [this, placement] { return IsRewardedVideoAvailable(placement); };
  // Either source runs the whole check, so a capped placement gives false even while the network
  // has a video.
  return Merge(_isRewardedVideoAvailable.Values().Map(check), Every(capCheckPause).Map(check));
}

RewardedVideo AdsSdkNetwork::ShowRewardedVideo(const std::string& placement) {
  // The fresh completion is in the member before the old one is set, so code that resumes on this
  // false already finds the new one.
  std::exchange(_reward, {}).Set(false);
  std::exchange(_rewardedVideo, {}).Set(false);
  _isRewarded = false;
  // The tasks are taken before the network is called, so a callback within that call still reaches
  // them.
  RewardedVideo video{_rewardedVideo.GetTask(), _reward.GetTask()};
  _network.ShowRewardedVideo(placement);
  return video;
}

void AdsSdkNetwork::RewardedVideoRewarded() {
  _isRewarded = true;
  // After the close a late reward settles the task here. Before it, the flag is enough and
  // RewardedVideoClosed does the rest.
  if (_rewardedVideo.IsSet()) _reward.Set(true);
}

void AdsSdkNetwork::RewardedVideoClosed() {
  if (_isRewarded) {
    _reward.Set(true);
  } else {
    // The completion is handed over by value: a video started within these 60 seconds puts another
    // in _reward, and this timer doesn't end that one.
    GiveUpAsync(_reward).Forget();
  }
  _rewardedVideo.Set(true);
}

Task<> AdsSdkNetwork::GiveUpAsync(Completion<bool> reward) {
  co_await Seconds(latestReward);
  reward.Set(false);
}

void AdsSdkNetwork::RewardedVideoShowFailed(const std::string& error) {
  LogError(who, "RewardedVideoAdShowFailedEvent {}", error);
  _reward.Set(false);
  _rewardedVideo.Set(false);
}

bool AdsSdkNetwork::IsInterstitialAdAvailable(const std::string& placement) const {
  return _network.IsInterstitialReady() && !_network.IsPlacementCapped(placement);
}

Task<bool> AdsSdkNetwork::ShowInterstitialAsync(std::string placement) {
  std::exchange(_interstitial, {}).Set(false);
  Task<bool> end = _interstitial.GetTask();
  _network.ShowInterstitial(placement);
  return end;
}

void AdsSdkNetwork::InterstitialClosed() {
  _network.LoadInterstitial();
  _interstitial.Set(true);
}

void AdsSdkNetwork::InterstitialShowFailed(const std::string& error) {
  LogError(who, "InterstitialAdShowFailedEvent {}", error);
  _interstitial.Set(false);
}

void AdsSdkNetwork::InterstitialLoadFailed(const std::string& error) {
  LogError(who, "InterstitialAdLoadFailedEvent {}", error);
  // The pause keeps a network that fails at once from being asked in a tight loop. Another failure
  // leads back here, so the tries have no limit.
  LoadLaterAsync().Forget();
}

Task<> AdsSdkNetwork::LoadLaterAsync() {
  co_await Seconds(loadPause);
  _network.LoadInterstitial();
}

}  // namespace tidewheel::shell
