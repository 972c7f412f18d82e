/*
 * Turns what a player does about clubs into calls to the server. Commands go through RunAsync,
 * which tells only whether they were done, while their effects arrive as events. Questions go
 * through net::AskAsync, which is given the name of the event that carries the answer and returns
 * its contents. The methods that return nothing start their task and let go of it with Forget, so
 * a caller learns the outcome from events or, where he can pass them, callbacks.
 */
#include "club/club_service.h"

#include <fmt/format.h>

#include "net/calls/server_calls.h"

namespace tidewheel::club {
namespace {

// What the event "sync_searching_clubs" carries. FindAsync unwraps it, so callers see just the
// list.
struct FoundClubs {
  std::vector<ClubDescription> clubs;
};
BOOST_DESCRIBE_STRUCT(FoundClubs, (), (clubs))

struct ClubOfPlayer {
  // The qualifier is needed: in this namespace the bare name means the club's own, different
  // ClubDescription.
  account::ClubDescription club_description;
};
BOOST_DESCRIBE_STRUCT(ClubOfPlayer, (), (club_description))

struct HeldTerritories {
  ClubTerritories territories;
};
BOOST_DESCRIBE_STRUCT(HeldTerritories, (), (territories))

WebFields FieldsOf(const ClubSettings& settings) {
  // Create and UpdateAsync share these fields. Guard days of 7, Public and level 1 become "7", "0"
  // and "1"; the crest goes as JSON text within a single field.
  return {{"description", settings.description},
          {"icon", ToJson(settings.crest).Write()},
          {"guard_day", std::to_string(settings.guardDays)},
          {"join_type", std::to_string(static_cast<int>(settings.joinType))},
          {"join_level", std::to_string(settings.joinLevel)}};
}

}  // namespace

// Of what RunFromServer returns, only the task that tells of success is passed on.
Task<bool> ClubService::RunAsync(net::RunFromServerRequest request, Callbacks callbacks) {
  return net::RunFromServer(_httpClient, std::move(request), std::move(callbacks)).played;
}

void ClubService::Create(const std::string& clubName, const ClubSettings& settings, Callbacks callbacks) {
  WebFields fields = FieldsOf(settings);
  // The name isn't part of the settings, so an update doesn't send it; only a new club does.
  fields.emplace(fields.begin(), "name", clubName);
  // Sent once, since a repeated call could found a second club.
  RunAsync({.api = "/clubs", .httpMethod = "POST", .parameters = fields, .isBusy = true, .isSentOnce = true},
           std::move(callbacks))
      .Forget();
}

// Sends the complete settings, so a repeated call ends in the same state as a single one.
Task<bool> ClubService::UpdateAsync(int64_t clubId, const ClubSettings& settings) {
  return RunAsync({.api = fmt::format("/clubs/{}", clubId),
                   .httpMethod = "PUT",
                   .parameters = FieldsOf(settings),
                   .isBusy = true});
}

void ClubService::Upgrade() {
  // The call names neither club nor level, so a repeat could pay for a further upgrade.
  RunAsync({.api = "club_transactions/construct", .httpMethod = "POST", .isBusy = true, .isSentOnce = true})
      .Forget();
}

// The result says only whether it worked; the clubs themselves come by event.
Task<bool> ClubService::GetClubsAsync(Callbacks callbacks) {
  return RunAsync({.api = "clubs", .isBusy = false}, std::move(callbacks));
}

Task<ClubService::Found> ClubService::SearchAsync(std::string name) {
  return FindAsync({{"name", std::move(name)}});
}

Task<ClubService::Found> ClubService::AdvancedSearchAsync(const ClubFilter& filter) {
  // All five are sent each time. ClubFilter has no defaults, so the caller must have set every
  // one.
  return FindAsync({{"min_member_count", std::to_string(filter.minMemberCount)},
                    {"max_member_count", std::to_string(filter.maxMemberCount)},
                    {"join_level", std::to_string(filter.joinLevel)},
                    {"min_level", std::to_string(filter.minLevel)},
                    {"join_type", std::to_string(static_cast<int>(filter.joinType))}});
}

// Takes the fields by value, because both searches pass a temporary and the coroutine must have
// its own while it waits.
Task<ClubService::Found> ClubService::FindAsync(WebFields parameters) {
  auto answer = co_await net::AskAsync<FoundClubs>(
      _httpClient, {.api = "/clubs/search", .parameters = parameters, .isBusy = true},
      "sync_searching_clubs");
  // None means that no answer came; a search without a match gives an empty list instead.
  if (!answer) co_return std::nullopt;
  co_return std::move(answer->clubs);
}

Task<std::optional<ClubInfo>> ClubService::PullClubInfoByClubIdAsync(int64_t id, bool isBusy) {
  // One flag steers both: with isBusy false, Quietly gets true and errors stay hidden.
  return net::AskAsync<ClubInfo>(_httpClient, {.api = fmt::format("clubs/{}", id), .isBusy = isBusy},
                                 "sync_other_club", net::Quietly(!isBusy));
}

Task<std::optional<account::ClubDescription>> ClubService::PullClubDescriptionByUserIdAsync(int64_t userId) {
  auto answer = co_await net::AskAsync<ClubOfPlayer>(
      _httpClient,
      {.api = "clubs/club_description", .parameters = {{"user_id", std::to_string(userId)}}, .isBusy = false},
      "render_club_description", net::Quietly());
  // None stands for a failed call, and must not be taken for a player without a club.
  if (!answer) co_return std::nullopt;
  co_return std::move(answer->club_description);
}

// Makes a membership, while SendJoinRequestAsync makes a request that Accept or Decline settles
// later.
Task<bool> ClubService::JoinAsync(int64_t clubId, Callbacks callbacks) {
  return RunAsync(
      {.api = fmt::format("/clubs/{}/club_memberships", clubId), .httpMethod = "POST", .isBusy = true},
      std::move(callbacks));
}

Task<bool> ClubService::SendJoinRequestAsync(int64_t clubId) {
  // Asks for plain Json, because the arrival of this event is itself the good news and its
  // contents aren't used.
  const auto event = co_await net::AskAsync<Json>(_httpClient,
                                                  {.api = fmt::format("clubs/{}/club_requests", clubId),
                                                   .httpMethod = "POST",
                                                   .isBusy = false,
                                                   .tellsOfRefusal = true},
                                                  "send_club_application_ok");
  co_return event.has_value();
}

// Takes the id of the request, not that of the player who made it.
void ClubService::Accept(int64_t requestId) {
  RunAsync({.api = fmt::format("club_requests/{}/approve", requestId), .httpMethod = "PUT", .isBusy = true})
      .Forget();
}

void ClubService::Decline(int64_t requestId) {
  RunAsync({.api = fmt::format("club_requests/{}/refuse", requestId), .httpMethod = "PUT", .isBusy = true})
      .Forget();
}

// Takes ClubMember::Id, which is that of the membership, not UserId. The same holds for kicking,
// promoting and demoting.
void ClubService::Quit(int64_t memberId, Callbacks callbacks) {
  RunAsync(
      {.api = fmt::format("/club_memberships/{}/leave", memberId), .httpMethod = "DELETE", .isBusy = true},
      std::move(callbacks))
      .Forget();
}

Task<bool> ClubService::KickAsync(int64_t memberId) {
  return RunAsync(
      {.api = fmt::format("club_memberships/{}/kick", memberId), .httpMethod = "DELETE", .isBusy = true});
}

// Promoted twice, a member would be the leader.
void ClubService::Promote(int64_t memberId) {
  // The other calls that are sent once leave movesMoney at its default; a promotion costs nothing.
  RunAsync({.api = fmt::format("club_memberships/{}/promote", memberId),
            .httpMethod = "PUT",
            .isBusy = true,
            .isSentOnce = true,
            .movesMoney = false})
      .Forget();
}

void ClubService::Demote(int64_t memberId) {
  // Member is the lowest role, so a repeat finds nothing further to take away.
  RunAsync({.api = fmt::format("club_memberships/{}/demote", memberId), .httpMethod = "PUT", .isBusy = true})
      .Forget();
}

Task<bool> ClubService::DonateAsync(int64_t coins) {
  // Sent once, as a repeat could donate the coins again.
  return RunAsync({.api = "club_transactions/donate",
                   .httpMethod = "POST",
                   .parameters = {{"coin_amount", std::to_string(coins)}},
                   .isBusy = true,
                   .isSentOnce = true});
}

Task<bool> ClubService::PullLeaderboardInfoAsync(bool isBusy) {
  return RunAsync({.api = "club_leaderboards", .isBusy = isBusy}, net::Quietly(!isBusy));
}

Task<std::optional<ClubLogPage>> ClubService::PullLogsAsync(int64_t page, int perPage, Callbacks callbacks) {
  // Pages count from 1, the newest. ClubLogManager also listens for this event, so entries can
  // reach it without a call of its own.
  return net::AskAsync<ClubLogPage>(
      _httpClient,
      {.api = "club_activity_logs",
       .parameters = {{"page", std::to_string(page)}, {"per_page", std::to_string(perPage)}},
       .isBusy = false},
      "sync_club_activity_logs", std::move(callbacks));
}

Task<std::optional<ClubTerritories>> ClubService::PullTerritoriesAsync(int64_t clubId) {
  auto answer = co_await net::AskAsync<HeldTerritories>(
      _httpClient, {.api = fmt::format("clubs/{}/territory", clubId), .isBusy = true},
      "sync_club_territories");
  if (!answer) co_return std::nullopt;
  co_return std::move(answer->territories);
}

void ClubService::CollectReward(int64_t id, Callbacks callbacks) {
  RunAsync({.api = fmt::format("club_walls/{}/collect", id), .httpMethod = "PUT", .isBusy = true},
           std::move(callbacks))
      .Forget();
}

void ClubService::CollectAllRewards(int64_t gemCost) {
  // Costs gems, unlike CollectReward, so it is sent once: a repeat could charge them twice.
  RunAsync({.api = "club_walls/collect_all",
            .httpMethod = "PUT",
            .parameters = {{"cost_gems", std::to_string(gemCost)}},
            .isBusy = true,
            .isSentOnce = true})
      .Forget();
}

}  // namespace tidewheel::club
