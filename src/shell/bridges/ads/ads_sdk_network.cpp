/*
 * Turns the callbacks of an ad network into tasks that callers can await. A rewarded video gets a
 * number and an entry in _videos, which the callbacks find by that number; Uncover sets its end,
 * while End settles both tasks and removes it. So an entry may outlast its ad, open to a late
 * reward. Interstitials have no numbers and share one completion, replaced at each show.
 */
#include "shell/bridges/ads/ads_sdk_network.h"

#include "engine/base/log.h"
#include "engine/stream/combine.h"
#include "engine/stream/timers.h"
#include "engine/task/waits.h"

namespace tidewheel::shell {
namespace {

constexpr double loadPause = 20;          // seconds, after a failure
constexpr double capCheckPause = 5 * 60;  // nobody tells when a placement is free again
constexpr double latestReward = 60;       // may come so long after the end of its video
constexpr double longestAd = 5 * 60;      // some never tell of their end

}  // namespace

AdsSdkNetwork::AdsSdkNetwork(IAdNetwork& network) : _network(network) {
  // The listener is in place before the first load, so that a failure reaches LoadLaterAsync.
  network.Start(*this);
  network.LoadInterstitial();
}

bool AdsSdkNetwork::IsRewardedVideoAvailable(const std::string& placement) const {
  return _isRewardedVideoAvailable.Current() && !_isVideoShowing.Current() &&
         !_network.IsPlacementCapped(placement);
}

Stream<bool> AdsSdkNetwork::IsRewardedVideoAvailableObservable(std::string placement) const {
  auto check = [this, placement] { return IsRewardedVideoAvailable(placement); };
  // The values are ignored: each source only prompts a new check, and the timer notices a cap that
  // has lifted.
  return Merge(_isRewardedVideoAvailable.Values().Map(check), _isVideoShowing.Changes().Map(check),
               Every(capCheckPause).Map(check));
}

RewardedVideo AdsSdkNetwork::ShowRewardedVideo(const std::string& placement) {
  if (auto before = _videos.find(_lastVideo); before != _videos.end() && !before->second.end.IsSet())
    End(_lastVideo, false, false);
  int number = ++_lastVideo;
  Video& video = _videos[number];
  // Taken before the network is called, for a failure reported within that call removes the entry.
  RewardedVideo tasks{video.end.GetTask(), video.reward.GetTask()};
  WatchAsync(number, tasks.end).Forget();
  _network.ShowRewardedVideo(placement, number);
  return tasks;
}

Task<> AdsSdkNetwork::WatchAsync(int video, Task<bool> end) {
  _isVideoShowing.Set(true);
  const double latest = Time::Now() + longestAd;
  co_await Until([&] { return !end.IsRunning() || Time::Now() >= latest; });
  if (end.IsRunning()) Uncover(video);
  // If video 2 has cut off video 1, the watch of 1 ends while 2 still shows, so it must leave the
  // flag alone.
  if (video == _lastVideo) _isVideoShowing.Set(false);
}

void AdsSdkNetwork::RewardedVideoRewarded(int video) {
  auto found = _videos.find(video);
  if (found == _videos.end()) return;
  found->second.isRewarded = true;
  // A reward before the close is just noted, for Uncover to settle; one after it settles the video
  // here.
  if (found->second.end.IsSet()) End(video, true, true);
}

void AdsSdkNetwork::RewardedVideoClosed(int video) {
  Uncover(video);
  GiveUpAsync(video).Forget();
}

void AdsSdkNetwork::Uncover(int video) {
  auto found = _videos.find(video);
  if (found == _videos.end()) return;
  if (found->second.isRewarded) return End(video, true, true);
  // Set through a copy, for code that resumes here may lead to the entry's removal.
  Completion<bool>(found->second.end).Set(true);
}

Task<> AdsSdkNetwork::GiveUpAsync(int video) {
  co_await Seconds(latestReward);
  // Closed at 0 and rewarded at 40 seconds, the entry is gone by 60 and this does nothing.
  End(video, true, false);
}

void AdsSdkNetwork::RewardedVideoShowFailed(int video, const std::string& error) {
  LogError("AdsSdkNetwork", "RewardedVideoAdShowFailedEvent {}", error);
  End(video, false, false);
}

void AdsSdkNetwork::End(int video, bool isShown, bool isRewarded) {
  // Taken out first, so a second End finds nothing. The reward is set before the end, so whoever
  // awaits the end finds it decided.
  auto ended = _videos.extract(video);
  if (!ended) return;
  ended.mapped().reward.Set(isRewarded);
  ended.mapped().end.Set(isShown);
}

bool AdsSdkNetwork::IsInterstitialAdAvailable(const std::string& placement) const {
  return _network.IsInterstitialReady() && !_network.IsPlacementCapped(placement);
}

Task<bool> AdsSdkNetwork::ShowInterstitialAsync(std::string placement) {
  std::exchange(_interstitial, {}).Set(false);
  Task<bool> end = _interstitial.GetTask();
  CloseLaterAsync(_interstitial).Forget();
  _network.ShowInterstitial(placement);
  return end;
}

Task<> AdsSdkNetwork::CloseLaterAsync(Completion<bool> interstitial) {
  // The parameter keeps this show's own completion, so the timer can't end a later interstitial.
  co_await Seconds(longestAd);
  interstitial.Set(true);
}

void AdsSdkNetwork::InterstitialClosed() {
  _network.LoadInterstitial();
  _interstitial.Set(true);
}

void AdsSdkNetwork::InterstitialShowFailed(const std::string& error) {
  LogError("AdsSdkNetwork", "InterstitialAdShowFailedEvent {}", error);
  _interstitial.Set(false);
}

void AdsSdkNetwork::InterstitialLoadFailed(const std::string& error) {
  LogError("AdsSdkNetwork", "InterstitialAdLoadFailedEvent {}", error);
  LoadLaterAsync().Forget();
}

Task<> AdsSdkNetwork::LoadLaterAsync() {
  co_await Seconds(loadPause);
  _network.LoadInterstitial();
}

}  // namespace tidewheel::shell
