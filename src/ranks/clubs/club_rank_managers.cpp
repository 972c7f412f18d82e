/*
 * Keeps club rankings fetched from the server, game by game in one manager and for all games at
 * once in the other. When rankings change, the first lets its entries expire, while the second
 * renews its list. That list is split into one entry per game, and what the first manager fetches
 * later replaces the entry of its game.
 */
#include "ranks/clubs/club_rank_managers.h"

#include "core/data/map_entry.h"
#include "engine/base/log.h"
#include "net/calls/server_calls.h"
#include "video/rank_manager.h"

namespace tidewheel::ranks {
namespace {

net::RunFromServerRequest RankingRequest(const std::string& game, bool busy) {
  return {.api = "videos/ranking", .parameters = {{"game", game}}, .isBusy = busy};
}

}  // namespace

ClubRankManager::ClubRankManager(net::EventQueueHttpClient& httpClient, net::EventHandleMethodMap& events)
    : _httpClient(httpClient) {
  video::WhenRankingsChange(events, {*this, [this] { _ranks.Expire(); }});
}

core::Asked<GameRank>& ClubRankManager::GetGameRank(const std::string& game, bool busy) {
  core::Asked<GameRank>& rank = _ranks[game];
  // AskAsync has no parameter for this, so the flag carries `busy` to a request that starts within
  // the next call. AskAsync reads it before it first waits, so it can be cleared right after, and
  // requests started at other times are quiet.
  _isAwaited = busy;
  rank.GetDataReadyAsync().Forget();  // a request that it needs goes out at once
  _isAwaited = false;
  return rank;
}

Task<std::optional<GameRank>> ClubRankManager::AskAsync(std::string game) {
  auto told = co_await net::AskAsync<AllClubRankInfoInGame>(_httpClient, RankingRequest(game, _isAwaited),
                                                            "update_club_ranking", net::Quietly(!_isAwaited));
  if (!told) {
    LogError("ClubRankManager", "get game:{} rank data from server error", game);
    co_return std::nullopt;
  }
  // Those who follow the answers file the ranking under this name, so it has to be the one that
  // was asked for.
  told->GameName = game;
  const GameRank rank = std::make_shared<const AllClubRankInfoInGame>(std::move(*told));
  _answers.Send(rank);
  co_return rank;
}

ClubSimplifiedRankManager::ClubSimplifiedRankManager(net::EventQueueHttpClient& httpClient,
                                                     net::EventHandleMethodMap& events,
                                                     const ClubRankManager& rankManager)
    : _httpClient(httpClient) {
  events.Register("sync_club_rankings", {*this, [this](const AllGames& data) { _all.Tell(data); }});
  video::WhenRankingsChange(events, {*this, [this] { _all.Renew(); }});
  _all.Values()
      .Subscribe(*this,
                 [this](const AllGames& all) {
                   // Emptied first, so that a game missing from the new list doesn't keep its old
                   // entry.
                   _ranks.Clear();
                   for (const AllClubRankInfoInGame& game : all.rankings)
                     _ranks.Set(game.GameName, std::make_shared<const AllClubRankInfoInGame>(game));
                 })
      .EndWith(*this);
  rankManager.Answers()
      .Subscribe(*this,
                 [this](const GameRank& rank) {
                   // A game that the list of all games doesn't have isn't added.
                   if (_ranks.Find(rank->GameName)) _ranks.Set(rank->GameName, rank);
                 })
      .EndWith(*this);
}

// They may come by the channel instead.
Task<std::optional<ClubSimplifiedRankManager::AllGames>> ClubSimplifiedRankManager::AskAsync() {
  auto told = co_await net::AskAsync<AllGames>(
      _httpClient, RankingRequest(video::RankConstant::AllTag, false), "sync_club_rankings", net::Quietly());
  // With data at hand a failed request still returns a value, so the retries have something to end
  // on.
  if (!told && _all.IsDataReady().Current()) co_return _all.Current();
  co_return told;
}

Stream<GameRank> ClubSimplifiedRankManager::ObserveGameRank(std::string game) const {
  return core::ObserveEntry(_ranks, std::move(game));
}

}  // namespace tidewheel::ranks
