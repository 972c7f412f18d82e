#include "club/life/club_leaderboard_manager.h"

#include <fmt/format.h>

#include <charconv>

#include "core/data/json_fields.h"
#include "core/text/localize_manager.h"
#include "core/time/server_time.h"
#include "core/utils.h"
#include "engine/task/waits.h"

namespace tidewheel::club {

namespace {

constexpr double longestWait = 5;  // seconds

// What is neither "new" nor a number is no change.
std::optional<int64_t> ReadRankChange(const std::string& text) {
  if (text == "new") return std::nullopt;
  int32_t places = 0;
  std::from_chars(text.data() + text.starts_with('+'), text.data() + text.size(), places);
  return places;
}

ClubLeaderboard ReadLeaderboard(const Json& event) {
  auto text = [&](const char* member) { return core::GetString(event, member, ""); };
  ClubLeaderboard table{text("division"),
                        text("division_name"),
                        text("upgrade_division_name"),
                        text("downgrade_division_name"),
                        core::ToStringLongDictionary(event["league_rule"]),
                        {}};
  for (Json row : event["clubs"]) {
    table.Clubs.push_back({FromJson<ClubDescription>(row), FromJson<int32_t>(row["rank"]),
                           ReadRankChange(row["rank_change"].Text())});
  }
  std::ranges::stable_sort(table.Clubs, {}, &LeaderboardClubDescription::Rank);
  return table;
}

}  // namespace

std::string DivisionText(std::string_view name, std::string_view between) {
  const size_t blank = name.find(' ');
  if (blank == name.npos) return name.empty() ? "" : core::Localized(name);
  const std::string_view rest = name.substr(blank + 1);
  return fmt::format("{}{}{}", core::Localized(name.substr(0, blank)), between,
                     rest.substr(0, rest.find(' ')));
}

ClubLeaderboardManager::ClubLeaderboardManager(ClubService& service, MyClubManager& club,
                                               net::EventHandleMethodMap& events)
    : _service(service) {
  auto takeSeason = [this](const Json& event) {
    if (!_told.Take()) return;
    const int64_t before = std::exchange(_settledAt, core::GetLongAttr(event, "settled_at"));
    // With an answer come its tables.
    const bool isNews = before != 0 && before != _settledAt && net::Booking::OfTelling().IsMessage();
    for (auto* league : {&_current, &_master}) {
      if (isNews) league->Expire();
      if (_told.IsUnclear()) league->Overtake();
    }
  };
  events.Register("set_club_league", {*this, takeSeason});
  events.Register("sync_club_leagues", {*this, [this](const Json& event) {
                                          if (Json leagues = event["club_leagues"]; !leagues.IsNone())
                                            _hasMaster = core::GetLong(leagues, "master", 0) > 0;
                                        }});
  events.Register("sync_current_league",
                  {*this, [this](const Json& event) { _current.Tell(ReadLeaderboard(event)); }});
  events.Register("sync_master_league",
                  {*this, [this](const Json& event) { _master.Tell(ReadLeaderboard(event)); }});
  club.KnownDescription()
      .Map([](const ClubDescription& own) { return own.ClubId; })
      .Distinct()
      .Skip(1)
      .Subscribe(*this,
                 [this] {
                   _current.Tell({});
                   _current.Overtake();
                 })
      .EndWith(*this);
}

// Its event may have come in that answer, or before; or it is still on its way over the channel. The player
// waits only for the first table: the others come while he has one.
Task<std::optional<ClubLeaderboard>> ClubLeaderboardManager::AskAsync(core::Asked<ClubLeaderboard>& league) {
  bool isTold = false;
  const Subscription telling = league.Changes().Subscribe([&] { isTold = true; });
  if (!co_await _service.PullLeaderboardInfoAsync(!league.IsDataReady().Current())) co_return std::nullopt;
  const double end = Time::Real() + longestWait;
  if (!isTold) co_await Until([&] { return isTold || Time::Real() >= end; });
  co_return isTold ? std::optional(league.Current()) : std::nullopt;
}

Stream<int64_t> ClubLeaderboardManager::SeasonDeadline() const {
  return core::Utils::ServerTime().ObserveLeft([this] { return _settledAt; });
}

}  // namespace tidewheel::club
