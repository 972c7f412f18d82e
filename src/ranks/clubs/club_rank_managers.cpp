#include "ranks/clubs/club_rank_managers.h"

#include "core/data/map_entry.h"
#include "engine/base/log.h"
#include "video/rank_manager.h"

namespace tidewheel::ranks {
namespace {

net::Query RankingQuery() { return {60, net::Query::Latecomers::Wait}; }

net::RunFromServerRequest RankingRequest(const std::string& game, bool busy) {
  return {.api = "videos/ranking", .parameters = {{"game", game}}, .isBusy = busy};
}

}  // namespace

ClubRankManager::ClubRankManager(net::IEventQueueHttpClient& httpClient, net::EventHandleMethodMap& events)
    : _httpClient(httpClient) {
  video::WhenRankingsChange(events, {*this, [this] {
                                       for (auto& [game, query] : _queries) query.Expire();
                                       OnChange.Send();
                                     }});
}

Task<GameRank> ClubRankManager::GetGameRankAsync(std::string game, bool busy) {
  net::Query& query = _queries.try_emplace(game, RankingQuery()).first->second;
  const bool isFirst = !query.IsInFlight();
  net::RunFromServerCallbacks callbacks;
  callbacks.On("update_club_ranking", [this, game, &query](AllClubRankInfoInGame data) {
    data.GameName = game;
    query.Answered();
    _ranks.Set(game, std::make_shared<const AllClubRankInfoInGame>(std::move(data)));
  });
  co_await query.WhenAsked(
      [&] { return _httpClient.RunFromServerAsync(RankingRequest(game, busy), callbacks); });
  if (query.IsFresh()) co_return *_ranks.Find(game);
  if (isFirst) LogError("ClubRankManager", "get game:{} rank data from server error", game);
  co_return nullptr;
}

Stream<GameRank> ClubRankManager::ObserveGameRank(std::string game) const {
  return core::ObserveEntry(_ranks, std::move(game));
}

Stream<GameRank> ClubRankManager::Answers() const {
  return _ranks.Changes().Map([](const MapChange<std::string, GameRank>& change) { return change.value; });
}

ClubSimplifiedRankManager::ClubSimplifiedRankManager(net::IEventQueueHttpClient& httpClient,
                                                     net::EventHandleMethodMap& events,
                                                     const ClubRankManager& rankManager)
    : _httpClient(httpClient), _query(RankingQuery()) {
  events.Register("sync_club_rankings", {*this, [this](const AllGames& data) { SyncRanks(data); }});
  video::WhenRankingsChange(events, {*this, [this] {
                                       _query.Expire();
                                       if (IsDataReady()) GetDataReadyAsync().Forget();
                                     }});
  rankManager.Answers()
      .Subscribe(*this,
                 [this](const GameRank& rank) {
                   if (_ranks.Find(rank->GameName)) _ranks.Set(rank->GameName, rank);
                 })
      .EndWith(*this);
}

Task<bool> ClubSimplifiedRankManager::GetDataReadyAsync() {
  co_await _query.WhenAsked(
      [this] { return _httpClient.RunFromServerAsync(RankingRequest(video::RankConstant::AllTag, false)); });
  co_return _query.IsFresh();
}

auto ClubSimplifiedRankManager::ObserveAllGameRanks() const -> Stream<std::shared_ptr<const AllGames>> {
  return _all.Values().Filter([](const std::shared_ptr<const AllGames>& all) { return all != nullptr; });
}

Stream<GameRank> ClubSimplifiedRankManager::ObserveGameRank(std::string game) const {
  return core::ObserveEntry(_ranks, std::move(game));
}

void ClubSimplifiedRankManager::SyncRanks(const AllGames& data) {
  const auto all = std::make_shared<const AllGames>(data);
  _query.Answered();
  _ranks.Clear();
  for (const AllClubRankInfoInGame& game : all->rankings) _ranks.Set(game.GameName, GameRank(all, &game));
  _all.Set(all);
}

}  // namespace tidewheel::ranks
