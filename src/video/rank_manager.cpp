/*
 * Keeps the rankings of each tag, asked from the server on demand, and beside them the leaders of
 * each tag. The leaders have two sources: the "render_lobby_rank" event replaces them all, while
 * an answer to AskAsync sets those of its own tag. Events that may change a ranking expire the
 * lists but leave the leaders standing until they are told anew.
 */
#include "video/rank_manager.h"

#include "core/data/map_entry.h"
#include "net/calls/server_calls.h"

namespace tidewheel::video {

void WhenRankingsChange(net::EventHandleMethodMap& events, const net::EventHandler& run) {
  for (const char* type :
       {"render_upload_video", "render_delete_video", "sync_videos_data", "sync_self_profile"})
    events.AddOnFinish(type, run);
}

std::optional<size_t> FindUserRankList(const RankLists& ranks) {
  for (size_t i = 0; i < ranks.size(); ++i) {
    if (ranks[i].personal.id >= 0) return i;
  }
  return std::nullopt;
}

RankManager::RankManager(net::EventQueueHttpClient& httpClient, net::EventHandleMethodMap& events)
    : _httpClient(httpClient) {
  events.Register("render_lobby_rank", {*this, [this](const TopRanksData& top) {
                                          // Cleared first, so that a tag which the event no longer
                                          // names loses its old leaders.
                                          _topRankInfos.Clear();
                                          for (auto& [tag, leaders] : top.data)
                                            _topRankInfos.Set(tag, leaders);
                                        }});
  WhenRankingsChange(events, {*this, [this] { _ranks.Expire(); }});
}

Stream<std::vector<RankInfo>> RankManager::ObserveTopRanks(std::string tag) const {
  return core::ObserveEntry(_topRankInfos, std::move(tag));
}

core::Asked<RankLists>& RankManager::GetRanks(const std::string& tag) {
  core::Asked<RankLists>& ranks = _ranks[tag];
  // An empty answer counts as an answer and would stay fresh like any other; expiring it here
  // makes the next look ask again.
  if (ranks.IsFresh() && ranks.Current().empty()) ranks.Expire();
  return ranks;
}

Task<std::optional<RankLists>> RankManager::AskAsync(std::string tag) {
  const auto told = co_await net::AskAsync<GameRanksData>(
      _httpClient, {.api = "/videos", .parameters = {{"game", tag}}, .isBusy = false}, "render_videos_rank",
      net::Quietly(_ranks[tag].IsDataReady().Current()));
  // No value means that the asking failed; empty lists mean that the server has answered and there
  // are none. GetRanks depends on that difference.
  if (!told) co_return std::nullopt;
  if (told->ranks.empty()) co_return RankLists();
  // The leaders are taken from the last list; the check above makes sure that there is one.
  const std::vector<RankInfo>& videos = told->ranks.back().videos;
  // A list of five gives its first three, a list of two gives both.
  _topRankInfos.Set(tag, {videos.begin(), videos.begin() + std::min<ptrdiff_t>(3, std::ssize(videos))});
  co_return told->ranks;
}

}  // namespace tidewheel::video
