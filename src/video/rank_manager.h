#pragma once

#include "core/data/asked.h"
#include "engine/stream/observable_map.h"
#include "net/calls/event_queue_http_client.h"
#include "video/rank_info.h"

namespace tidewheel::video {

using RankLists = std::vector<RankListData>;

// Runs it when rankings may tell something else: the player has uploaded or deleted a film, goes by another
// name, or reads another language.
void WhenRankingsChange(net::EventHandleMethodMap& events, const net::EventHandler& run);

// The first list in which the player has an entry; none when there is none.
std::optional<size_t> FindUserRankList(const RankLists& ranks);

// The rankings of uploaded videos, each by its tag: the name of a game, or RankConstant::AllTag.
class RankManager : public Scoped {
 public:
  RankManager(net::EventQueueHttpClient& httpClient, net::EventHandleMethodMap& events);

  // Those that lead: now, if they are known, and whenever they are told anew.
  Stream<std::vector<RankInfo>> ObserveTopRanks(std::string tag) const;

  // There are no lists while nobody has a place; who looks again is told anew.
  core::Asked<RankLists>& GetRanks(const std::string& tag);

 private:
  struct GameRanksData {
    RankLists ranks;
    BOOST_DESCRIBE_CLASS(GameRanksData, (), (ranks), (), ())
  };
  struct TopRanksData {
    std::vector<std::pair<std::string, std::vector<RankInfo>>> data;
    BOOST_DESCRIBE_CLASS(TopRanksData, (), (data), (), ())
  };
  Task<std::optional<RankLists>> AskAsync(std::string tag);

  net::EventQueueHttpClient& _httpClient;
  core::AskedByKey<std::string, RankLists> _ranks{
      [this](std::string tag) { return AskAsync(std::move(tag)); }, 60};
  ObservableMap<std::string, std::vector<RankInfo>> _topRankInfos;
};

}  // namespace tidewheel::video
