/*
 * Shows a button while a rewarded video can be had, and on a click has the ads facade play it and
 * hand out the reward. The effect is the one set from code, or else a scene object shown for a
 * second.
 */
#include "shell/bridges/ads/watch_ad_view.h"

#include "engine/task/waits.h"

namespace tidewheel::shell {
namespace {

// Where a video is to be had at all: asked for all of them, whatever their own placements.
constexpr const char* anyVideo = "get_more_gems";

}  // namespace

void WatchAdView::Started() {
  watchAd->Clicked().Subscribe([this] { Watch(); }).EndWith(*this);
  ShowWhileAvailable();
}

void WatchAdView::ShowWhileAvailable() {
  auto show = [this](bool isAvailable) { GetObject().SetActive(isAvailable); };
  _ads->IsRewardedVideoAvailableObservable(anyVideo).Subscribe(show).EndWith(*this);
}

void WatchAdView::Watch() {
  // Hidden before the request, so a second click can't ask for another video at once. The next
  // true from the stream brings it back.
  GetObject().SetActive(false);
  AdsFacade::RewardEffect effect = _receiveEffect;
  if (!effect) effect = [this](net::BalanceData) { return ShowEffectAsync(); };
  _adsFacade->ShowRewardedVideoAndGetRewardAsync(placement, effect).Forget();
}

Task<> WatchAdView::ShowEffectAsync() {
  if (!receiveEffect) co_return;
  receiveEffect->SetActive(true);
  co_await Seconds(1);
  receiveEffect->SetActive(false);
}

void WatchAdViewOnce::ShowWhileAvailable() {
  GetObject().SetActive(_ads->IsRewardedVideoAvailable(anyVideo));
}

}  // namespace tidewheel::shell
