/*
 * Plays an ad by laying a catalog picture over the game for the set seconds, then tells the
 * listener how it ended. Availability of videos is pushed to the listener by Start and by each
 * Set, while an interstitial becomes ready only through LoadInterstitial. Without a listener, so
 * before Start or after Stop, nothing is reported.
 */
#include "shell/bridges/simulated/simulated_ad_network.h"

#include <algorithm>

#include "engine/base/random.h"
#include "engine/task/waits.h"

namespace tidewheel::shell {

void SimulatedAdNetwork::Set(Manner manner) {
  _manner = std::move(manner);
  if (_listener) _listener->RewardedVideoAvailabilityChanged(_manner.available);
}

void SimulatedAdNetwork::Start(IAdNetworkListener& listener) {
  _listener = &listener;
  listener.RewardedVideoAvailabilityChanged(_manner.available);
}

bool SimulatedAdNetwork::IsPlacementCapped(const std::string& placement) const {
  return std::ranges::find(_manner.capped, placement) != _manner.capped.end();
}

void SimulatedAdNetwork::LoadInterstitial() {
  _isInterstitialReady = _manner.available;
  if (!_isInterstitialReady && _listener) _listener->InterstitialLoadFailed("there are no ads");
}

// The ending is settled before the first wait, so a Set during the ad can't change it. With Any, a
// draw of 11 or more is rewarded and 10 or less fails.
Task<> SimulatedAdNetwork::ShowAsync(std::optional<int> video) {
  Ending ends = _manner.ends;
  if (ends == Ending::Any) ends = Random::Int(1, 100) > 10 ? Ending::Rewarded : Ending::Failed;
  Ref<Object> picture = co_await _catalog.InstantiateAsync("shell/simulated_ad");
  co_await Seconds(_manner.seconds);
  if (picture) picture->Destroy();
  // Stop may have come during the waits. The reward below checks again for the same reason.
  if (!_listener) co_return;
  if (ends == Ending::Failed) {
    video ? _listener->RewardedVideoShowFailed(*video, "as simulated")
          : _listener->InterstitialShowFailed("as simulated");
  } else if (!video) {
    // Closing uses the interstitial up, so another load is needed. One that failed stays ready.
    _isInterstitialReady = false;
    _listener->InterstitialClosed();
  } else {
    _listener->RewardedVideoClosed(*video);
    // The reward has a longer way.
    co_await Seconds(0.2);
    if (ends == Ending::Rewarded && _listener) _listener->RewardedVideoRewarded(*video);
  }
}

}  // namespace tidewheel::shell
