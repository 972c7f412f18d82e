/*
 * Plays ads through the ad SDK, on events from the server or at the call of game code. Both ways
 * wait in WatchAsync, which keeps the game covered until the ad has ended. Only the rewarded call
 * goes on from there: it waits for the SDK's word on the reward, then asks the server, whose
 * "change_balance" event leads to the gain.
 */
#include "shell/bridges/ads/ads_facade.h"

#include "core/text/localize_manager.h"
#include "engine/base/log.h"
#include "net/calls/server_calls.h"

namespace tidewheel::shell {
namespace {

struct AdData {
  std::string placement_id;
};
BOOST_DESCRIBE_STRUCT(AdData, (), (placement_id))

}  // namespace

void AdsFacade::Initialize() {
  // The two events differ just in how the SDK is asked and what it shows, so both are passed in.
  auto on = [this](const char* type, auto isAvailable, auto show) {
    _events.Register(type, {*this, [=, this](const AdData& ad) -> Task<> {
                              if (ad.placement_id.empty()) throw JsonError("\"placement_id\" is missing");
                              // Without a ready ad the handler ends at once, so the events behind
                              // it aren't held up.
                              if ((_ads.*isAvailable)(ad.placement_id)) {
                                co_await WatchAsync(show(ad.placement_id));
                              } else {
                                LogWarning("AdsFacade", "ad not ready {}", ad.placement_id);
                              }
                            }});
  };
  on("ad", &IAdsSdk::IsInterstitialAdAvailable,
     [this](const std::string& placement) { return _ads.ShowInterstitialAsync(placement); });
  on("ad_video", &IAdsSdk::IsRewardedVideoAvailable,
     [this](const std::string& placement) { return _ads.ShowRewardedVideo(placement).end; });
}

Task<bool> AdsFacade::ShowRewardedVideoAndGetRewardAsync(std::string placement, RewardEffect effect) {
  RewardedVideo video = _ads.ShowRewardedVideo(placement);
  // A false end means that no ad was shown, so the reward isn't awaited and the server isn't
  // asked.
  if (!co_await WatchAsync(video.end)) {
    LogWarning("AdsFacade", "show rewarded video ad failed");
    _dialogs.CreateOk(core::Localized("unknown_error"));
    co_return false;
  }
  // Who has skipped it knows that, and gets nothing.
  co_return co_await video.reward&& co_await GetRewardAsync(std::move(placement), std::move(effect));
}

// It lies over the game.
Task<bool> AdsFacade::WatchAsync(Task<bool> ad) {
  // A local of the coroutine, so it lasts through the wait below.
  const Subscription cover = _status.Cover();
  co_return co_await std::move(ad);
}

Task<bool> AdsFacade::GetRewardAsync(std::string placement, RewardEffect effect) {
  auto change = [this, effect](const net::BalanceData& reward) {
    return _balance->GainAsync(reward, effect(reward));
  };
  return net::RunFromServer(_httpClient,
                            {.api = "/free_bonus/ad_bonus",
                             .httpMethod = "PUT",
                             .parameters = {{"placement_id", std::move(placement)}},
                             .isBusy = true,
                             .isSentOnce = true},
                            net::RunFromServerCallbacks().On("change_balance", {*this, change}))
      .played;
}

}  // namespace tidewheel::shell
