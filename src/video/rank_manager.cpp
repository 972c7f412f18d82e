#include "video/rank_manager.h"

#include "core/data/map_entry.h"

namespace tidewheel::video {

void WhenRankingsChange(net::EventHandleMethodMap& events, const net::EventHandler& run) {
  for (const char* type : {"render_upload_video", "render_delete_video", "sync_self_profile"})
    events.AddOnFinish(type, run);
}

std::optional<size_t> FindUserRankList(const RankLists& ranks) {
  for (size_t i = 0; i < ranks.size(); ++i) {
    if (ranks[i].personal.id >= 0) return i;
  }
  return std::nullopt;
}

RankManager::RankManager(net::IEventQueueHttpClient& httpClient, net::EventHandleMethodMap& events)
    : _httpClient(httpClient) {
  events.Register("render_lobby_rank", {*this, [this](const TopRanksData& top) {
                                          _topRankInfos.Clear();
                                          for (auto& [tag, leaders] : top.data)
                                            _topRankInfos.Set(tag, leaders);
                                        }});
  WhenRankingsChange(events, {*this, [this] {
                                for (auto& [tag, kept] : _rankListDataCache) kept.query.Expire();
                                OnChange.Send();
                              }});
}

Stream<std::vector<RankInfo>> RankManager::ObserveTopRanks(std::string tag) const {
  return core::ObserveEntry(_topRankInfos, std::move(tag));
}

Task<RankLists> RankManager::GetRanksAsync(std::string tag) {
  Kept& kept = _rankListDataCache[tag];
  net::RunFromServerCallbacks callbacks;
  callbacks.On("render_videos_rank", [this, tag, &kept](const GameRanksData& data) {
    if (data.ranks.empty()) return;
    kept.ranks = data.ranks;
    kept.query.Answered();
    const std::vector<RankInfo>& videos = data.ranks.back().videos;
    _topRankInfos.Set(tag, {videos.begin(), videos.begin() + std::min<ptrdiff_t>(3, std::ssize(videos))});
  });
  co_await kept.query.WhenAsked([&] {
    return _httpClient.RunFromServerAsync({.api = "/videos", .parameters = {{"game", tag}}, .isBusy = false},
                                          callbacks);
  });
  co_return kept.query.IsFresh() ? kept.ranks : RankLists();
}

}  // namespace tidewheel::video
