#include "ranks/awards/featured_award_service.h"

#include "engine/base/log.h"
#include "video/rank_manager.h"

namespace tidewheel::ranks {

FeaturedAwardService::FeaturedAwardService(net::IEventQueueHttpClient& httpClient,
                                           net::EventHandleMethodMap& events)
    : _httpClient(httpClient) {
  for (const char* type : {"custom_feature", "featured_award_refresh"}) {
    events.Register(type, {*this, [this](const Awards& awards) {
                             _awards = awards;
                             OnRefresh.Send();
                           }});
  }
  video::WhenRankingsChange(events, {*this, [this] {
                                       _query.Expire();
                                       if (!_awards.categories.empty()) RequestRefreshAsync().Forget();
                                     }});
}

Task<bool> FeaturedAwardService::RequestRefreshAsync() {
  if (_query.IsFresh()) LogWarning("FeaturedAwardService", "一段时间不重复请求");
  co_await _query.WhenAsked([this] {
    return _httpClient.RunFromServerAsync(
        {.api = "custom_features"}, net::RunFromServerCallbacks().OnSucceeded([this] { _query.Answered(); }));
  });
  co_return _query.IsFresh();
}

}  // namespace tidewheel::ranks
