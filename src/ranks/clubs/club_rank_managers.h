#pragma once

#include <map>

#include "engine/stream/observable_map.h"
#include "engine/stream/property.h"
#include "net/calls/event_queue_http_client.h"
#include "net/calls/query.h"
#include "ranks/clubs/club_rank_info.h"

namespace tidewheel::ranks {

// Fetches the club ranking of one game at a time.
class ClubRankManager : public Scoped {
 public:
  ClubRankManager(net::IEventQueueHttpClient& httpClient, net::EventHandleMethodMap& events);

  // What was fetched may be out of date: who shows it asks again.
  Signal OnChange;

  // At once for a minute after an answer; callers who meet share a request. None when that brings no ranking,
  // for whatever reason: the next call asks again.
  Task<GameRank> GetGameRankAsync(std::string game, bool busy);
  // The last answer, however old, and each later one.
  Stream<GameRank> ObserveGameRank(std::string game) const;
  // Only later ones, of any game.
  Stream<GameRank> Answers() const;

 private:
  net::IEventQueueHttpClient& _httpClient;
  std::map<std::string, net::Query> _queries;
  ObservableMap<std::string, GameRank> _ranks;
};

// Those of all games at once, for overviews.
class ClubSimplifiedRankManager : public Scoped {
 public:
  struct AllGames {
    std::vector<std::string> rank_level_order;  // the level that counts most comes first
    std::vector<AllClubRankInfoInGame> rankings;
    BOOST_DESCRIBE_CLASS(AllGames, (), (rank_level_order, rankings), (), ())
  };

  ClubSimplifiedRankManager(net::IEventQueueHttpClient& httpClient, net::EventHandleMethodMap& events,
                            const ClubRankManager& rankManager);

  // They have been told, at whatever time.
  bool IsDataReady() const { return _all.Current() != nullptr; }
  // Asks for them, unless they were told within a minute, or are on their way. Whether they are fresh then.
  Task<bool> GetDataReadyAsync();

  // As they were last told together, if they were, and each time after that.
  Stream<std::shared_ptr<const AllGames>> ObserveAllGameRanks() const;
  // One of them, which also follows what is fetched for that game later.
  Stream<GameRank> ObserveGameRank(std::string game) const;

 private:
  void SyncRanks(const AllGames& data);

  net::IEventQueueHttpClient& _httpClient;
  net::Query _query;
  Property<std::shared_ptr<const AllGames>> _all;
  ObservableMap<std::string, GameRank> _ranks;
};

}  // namespace tidewheel::ranks
