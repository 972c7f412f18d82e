/*
 * Offers a button for a video with a reward and hides it once it is clicked. WatchAdView follows
 * the availability of videos as it changes, while WatchAdViewOnce looks only when it starts and
 * doesn't show itself again after a click.
 */
#include "shell/bridges/watch_ad_view.h"

#include "engine/task/waits.h"

namespace tidewheel::shell {
namespace {

// Where a video is to be had at all: asked for both, whatever their own placements.
constexpr const char* anyVideo = "get_more_gems";

}  // namespace

void WatchAdView::Started() {
  auto show = [this](bool isAvailable) { GetObject().SetActive(isAvailable); };
  _ads->IsRewardedVideoAvailableObservable(anyVideo).Subscribe(show).EndWith(*this);
  auto watch = [this] {
    // Hidden before the video is asked for, so a second click can't ask for another. The next
    // report that videos are available shows it again.
    GetObject().SetActive(false);
    _adsFacade->ShowRewardedVideoAndGetRewardAsync(placement, _receiveEffect).Forget();
  };
  watchAd->Clicked().Subscribe(watch).EndWith(*this);
}

void WatchAdViewOnce::Started() {
  GetObject().SetActive(_ads->IsRewardedVideoAvailable(anyVideo));
  auto watch = [this] {
    GetObject().SetActive(false);
    auto effect = [this](net::BalanceData) { return ShowEffectAsync(); };
    _adsFacade->ShowRewardedVideoAndGetRewardAsync(placement, effect).Forget();
  };
  watchAd->Clicked().Subscribe(watch).EndWith(*this);
}

Task<> WatchAdViewOnce::ShowEffectAsync() {
  // The effect is optional; without one the reward comes with nothing to see here.
  if (!receiveEffect) co_return;
  receiveEffect->SetActive(true);
  co_await Seconds(1);
  receiveEffect->SetActive(false);
}

}  // namespace tidewheel::shell
