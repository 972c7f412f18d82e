#pragma once

#include "core/data/asked.h"
#include "core/retry.h"
#include "engine/stream/observable_map.h"
#include "net/calls/event_queue_http_client.h"
#include "ranks/clubs/club_rank_info.h"

namespace tidewheel::ranks {

// The club rankings of single games, as they are asked for.
class ClubRankManager : public Scoped {
 public:
  ClubRankManager(net::EventQueueHttpClient& httpClient, net::EventHandleMethodMap& events);

  // Asks for it, unless it is fresh or on its way. With `busy`, the player waits for that.
  core::Asked<GameRank>& GetGameRank(const std::string& game, bool busy);
  // Those that come, of any game.
  const Stream<GameRank>& Answers() const { return _answers; }

 private:
  Task<std::optional<GameRank>> AskAsync(std::string game);

  net::EventQueueHttpClient& _httpClient;
  core::AskedByKey<std::string, GameRank> _ranks{
      [this](std::string game) { return AskAsync(std::move(game)); }, 60};
  bool _isAwaited = false;
  Subject<GameRank> _answers;
};

// Those of all games at once, for overviews. The lobby wants them, so they are asked for until they come, and
// the player isn't told of a failure.
class ClubSimplifiedRankManager : public Scoped {
 public:
  struct AllGames {
    std::vector<std::string> rank_level_order;  // the level that counts most comes first
    std::vector<AllClubRankInfoInGame> rankings;
    BOOST_DESCRIBE_CLASS(AllGames, (), (rank_level_order, rankings), (), ())
  };

  ClubSimplifiedRankManager(net::EventQueueHttpClient& httpClient, net::EventHandleMethodMap& events,
                            const ClubRankManager& rankManager);

  core::Asked<AllGames>& GetAllGameRanks() { return _all; }
  // One of them, which also follows what is fetched for that game later.
  Stream<GameRank> ObserveGameRank(std::string game) const;

 private:
  Task<std::optional<AllGames>> AskAsync();

  net::EventQueueHttpClient& _httpClient;
  core::Asked<AllGames> _all{[this] {
                               return core::RetryAsync([this] { return AskAsync(); }, {10, 60});
                             },
                             60};
  ObservableMap<std::string, GameRank> _ranks;
};

}  // namespace tidewheel::ranks
