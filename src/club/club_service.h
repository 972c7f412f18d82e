#pragma once

#include "account/people/profile_parts.h"
#include "club/club_rank_records.h"
#include "net/calls/event_queue_http_client.h"

namespace tidewheel::club {

struct ClubFilter {
  int minMemberCount, maxMemberCount, joinLevel, minLevel;
  ClubJoinType joinType;
};

// What is asked of the server about clubs. What comes of it is told by events. A task gives whether the
// server has done it, once these have run, or what it was asked for; none where the answer doesn't tell.
// Callbacks are for who can find out what came of a call that got no answer.
class ClubService : public account::IClubService, public Scoped {
 public:
  using Found = std::optional<std::vector<ClubDescription>>;
  using Callbacks = net::RunFromServerCallbacks;

  explicit ClubService(net::EventQueueHttpClient& httpClient) : _httpClient(httpClient) {}

  void Create(const std::string& clubName, const ClubSettings& settings, Callbacks callbacks);
  Task<bool> UpdateAsync(int64_t clubId, const ClubSettings& settings);
  void Upgrade();

  Task<bool> GetClubsAsync(Callbacks callbacks = {});
  Task<Found> SearchAsync(std::string name);
  Task<Found> AdvancedSearchAsync(const ClubFilter& filter);
  // Shows no error unless it is busy.
  Task<std::optional<ClubInfo>> PullClubInfoByClubIdAsync(int64_t id, bool isBusy = true);
  // Shows no error. For a player who is in no club, one without an id.
  Task<std::optional<account::ClubDescription>> PullClubDescriptionByUserIdAsync(int64_t userId) override;

  Task<bool> JoinAsync(int64_t clubId, Callbacks callbacks = {});
  Task<bool> SendJoinRequestAsync(int64_t clubId);
  void Accept(int64_t requestId);
  void Decline(int64_t requestId);
  void Quit(int64_t memberId, Callbacks callbacks);
  Task<bool> KickAsync(int64_t memberId);
  void Promote(int64_t memberId);
  void Demote(int64_t memberId);

  Task<bool> DonateAsync(int64_t coins);
  // Shows no error unless it is busy.
  Task<bool> PullLeaderboardInfoAsync(bool isBusy);
  Task<std::optional<ClubLogPage>> PullLogsAsync(int64_t page, int perPage, Callbacks callbacks = {});
  Task<std::optional<ClubTerritories>> PullTerritoriesAsync(int64_t clubId);
  void CollectReward(int64_t id, Callbacks callbacks);
  void CollectAllRewards(int64_t gemCost);

 private:
  Task<bool> RunAsync(net::RunFromServerRequest request, Callbacks callbacks = {});
  Task<Found> FindAsync(WebFields parameters);

  net::EventQueueHttpClient& _httpClient;
};

}  // namespace tidewheel::club
