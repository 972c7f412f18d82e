/*
 * Keeps the awards that the server sends and signals when they differ. The data arrive through the
 * registered event handlers; LoadAsync only makes the request and marks the service ready once its
 * answer has been played.
 */
#include "ranks/awards/featured_award_service.h"

#include "net/calls/server_calls.h"
#include "video/rank_manager.h"

namespace tidewheel::ranks {

FeaturedAwardService::FeaturedAwardService(net::EventQueueHttpClient& httpClient,
                                           net::EventHandleMethodMap& events)
    : AskedData(3 * 60), _httpClient(httpClient) {
  const auto take = [this](const Awards& awards) {
    // Equal awards end here without a signal: OnRefresh makes the window rebuild its lists, which
    // would throw the player back to the first award.
    if (ToJson(awards) == ToJson(_awards)) return;
    _awards = awards;
    OnRefresh.Send();
  };
  events.Register("custom_feature", {*this, take});
  events.Register("featured_award_refresh", {*this, [this, take](const Awards& awards) {
                                               Overtake();
                                               take(awards);
                                             }});
  video::WhenRankingsChange(events, {*this, [this] { Renew(); }});
}

// The player waits only for the first ones: those that he has may change while he does something else.
Task<> FeaturedAwardService::LoadAsync() {
  const bool isFirst = !IsDataReady().Current();
  if (co_await net::RunFromServer(_httpClient, {.api = "custom_features", .isBusy = isFirst},
                                  net::Quietly(!isFirst))
          .played)
    SetReady();
}

}  // namespace tidewheel::ranks
