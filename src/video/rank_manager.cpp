#include "video/rank_manager.h"

#include "engine/task/waits.h"

namespace tidewheel::video {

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
}

Stream<std::vector<RankInfo>> RankManager::ObserveTopRanks(std::string tag) const {
  return _topRankInfos.Values()
      .Filter([tag](const MapChange<std::string, std::vector<RankInfo>>& change) {
        return change.kind != ChangeKind::Reset && change.key == tag;
      })
      .Map([](const MapChange<std::string, std::vector<RankInfo>>& change) { return change.value; });
}

Task<RankLists> RankManager::GetRanksAsync(std::string tag) {
  if (auto kept = _rankListDataCache.find(tag); kept != _rankListDataCache.end()) co_return kept->second;
  auto told = std::make_shared<RankLists>();
  net::RunFromServerCallbacks callbacks;
  callbacks.On("render_videos_rank", [this, tag, told](const GameRanksData& data) {
    *told = data.ranks;
    Keep(tag, data.ranks);
  });
  co_await _httpClient.RunFromServerAsync({.api = "/videos", .parameters = {{"game", tag}}, .isBusy = false},
                                          callbacks);
  co_return *told;
}

Subscription RankManager::GetGameRanks(std::string tag, Handler<void(RankLists)> callback) {
  auto tell = [](Task<RankLists> coming, Handler<void(RankLists)> callback) -> Task<> {
    RankLists ranks = co_await std::move(coming);
    if (!ranks.empty()) callback(std::move(ranks)).Forget();
  };
  return Subscription::AtEnd(
      [telling = tell(GetRanksAsync(std::move(tag)), std::move(callback))] { telling.Cancel(); });
}

Subscription RankManager::GetRanks_CheckUserIn(std::string tag, IGetRanksCallback& callback) {
  return GetGameRanks(std::move(tag), [&callback](const RankLists& ranks) {
    const std::optional<size_t> index = FindUserRankList(ranks);
    if (!index) return callback.OnRanks(ranks);
    callback.OnRanks_UserInList(ranks, ranks[*index].personal, static_cast<int>(*index));
  });
}

void RankManager::Keep(const std::string& tag, const RankLists& ranks) {
  ForgetSoonAsync(tag).Forget();
  if (ranks.empty()) return;
  _rankListDataCache[tag] = ranks;
  const std::vector<RankInfo>& videos = ranks.back().videos;
  _topRankInfos.Set(tag, {videos.begin(), videos.begin() + std::min<ptrdiff_t>(3, std::ssize(videos))});
}

Task<> RankManager::ForgetSoonAsync(std::string tag) {
  co_await Seconds(60);
  _rankListDataCache.erase(tag);
}

}  // namespace tidewheel::video
