/*
 * Runs the seasons of the league: clubs gather points, are ranked by division together with the
 * rivals, and are rewarded and moved when the season ends. One shared record holds the end, the
 * points and the last ranks for all divisions. BeginSeason sets the timer that calls SettleSeason,
 * which begins the next one, so the chain goes on by itself once SeasonEvent has started it.
 * Tables aren't kept but worked out at every call.
 */
#include "server/club/league.h"

#include <algorithm>

#include "engine/json/record.h"
#include "server/account/people.h"
#include "server/base/events.h"
#include "server/base/features.h"
#include "server/club/life.h"
#include "server/club/rewards.h"

namespace tidewheel::server {

namespace {

// No division: the clubs of all of them in one table, for the honour.
constexpr const char* masterLeague = "master";

Json LeagueRules(Casino& casino) { return casino.data["club_life"]["league"]; }

// {"settled_at", "points": {club: …}, "last_ranks": {"division/club": …}}
Json SeasonOf(Casino& casino) { return casino.Shared("club_season"); }

void BeginSeason(Casino& casino, const Json& lastRanks) {
  const Json season = SeasonOf(casino), length = LeagueRules(casino)["season"];
  // The end that players see and the timer below use the same length, so they agree. The clubs'
  // own club_score, of all times, stays untouched; just the season's points start empty.
  season.Set("settled_at", casino.Now() + length.Integer());
  season.Set("points", Json::Object());
  season.Set("last_ranks", lastRanks);
  casino.As(nobody).After(FromJson<double>(length), "club/season");
}

Json RivalIn(Casino& casino, const Json& rival, const std::string& division) {
  // A copy, so that the rules keep the rival as it was. The same rival can thus stand in the table
  // of each division, with the division it was asked for.
  const Json club = rival.Copy();
  SetAll(club, LeagueRules(casino)["every_rival"].Copy());
  club.Set("division", division);
  // It has half of its points from the start, and gains the rest as the season passes.
  const double left = static_cast<double>(FromJson<int64_t>(SeasonOf(casino)["settled_at"]) - casino.Now()) /
                      FromJson<double>(LeagueRules(casino)["season"]);
  // For 1000 points: 500 at the start, where left is 1, 750 halfway and 1000 at the end. The clamp
  // keeps it between half and whole even if the end has passed and isn't settled yet.
  club.Set("club_score",
           static_cast<int64_t>(FromJson<double>(rival["points"]) * (1 - std::clamp(left, 0., 1.) / 2)));
  return club;
}

// Its rows, the best first.
std::vector<Json> TableOf(Casino& casino, const std::string& division) {
  const Json season = SeasonOf(casino);
  std::vector<Json> rows;
  for (const Json& club : AllClubs(casino)) {
    if (division != masterLeague && club["division"].Text() != division) continue;
    rows.push_back(ClubRecord(casino, club));
    // Replaces the score of all times in the row by that of the season. A club that hasn't scored
    // yet has no entry in points.
    rows.back().Set("club_score", FromJson<int64_t>(season["points"][club["id"].Text()]));
  }
  for (Json rival : LeagueRules(casino)["rivals"])
    rows.push_back(ClubRecord(casino, RivalIn(casino, rival, division)));
  // Stable, so with equal points the clubs of players, put in first, stand above the rivals.
  std::ranges::stable_sort(rows, std::greater(), [](const Json& row) { return row["club_score"].Integer(); });
  for (int64_t rank = 1; const Json& row : rows) {
    const Json last = season["last_ranks"][division + "/" + row["id"].Text()];
    // From 5 to 3 is "2", from 3 to 5 is "-2". The key has the division in it, so a club that has
    // just moved finds no last rank and is "new".
    row.Set("rank_change", last.IsNone() ? "new" : std::to_string(last.Integer() - rank));
    row.Set("rank", rank++);
  }
  return rows;
}

// That above it, for 1, or below it; none where the ladder ends.
Json DivisionBeside(Casino& casino, const std::string& division, int step) {
  const Json all = LeagueRules(casino)["divisions"];
  for (size_t i = 0; i < all.Size(); ++i) {
    // Without this test, a step of -1 from the lowest division would ask for an index before the
    // first. A step of 0 gives the division itself.
    if (all[i]["key"].Text() == division && (i > 0 || step >= 0)) return all[i + step];
  }
  return {};
}

Json MasterLeagueEvent(Casino& casino) {
  const Json clubs = ToJson(TableOf(casino, masterLeague));
  return Event(
      "sync_master_league",
      Json::Object({{"division", masterLeague}, {"division_name", "Club/master"}, {"clubs", clubs}}));
}

Json GetLeague(Casino& casino, const Call&) {
  const std::string division = OwnClub(casino)["division"].Text();
  // Has to come before the tables, since it begins the first season if there is none, and the
  // rivals' scores are worked out from its end.
  const Json season = SeasonEvent(casino), bands = Json::Object();
  const Json own = DivisionBeside(casino, division, 0);
  for (Json band : LeagueRules(casino)["bands"])
    bands.Set(band["ranks"].Text(), band["coin"].Integer() * own["times"].Integer());
  const Json clubs = ToJson(TableOf(casino, division));
  return Events(
      {season,
       Event("sync_club_leagues", Json::Object({{"club_leagues", Json::Object({{masterLeague, 1}})}})),
       MasterLeagueEvent(casino),
       Event("sync_current_league",
             Json::Object({{"division", division},
                           {"division_name", own["name"]},
                           {"upgrade_division_name", DivisionBeside(casino, division, 1)["name"].Text()},
                           {"downgrade_division_name", DivisionBeside(casino, division, -1)["name"].Text()},
                           {"league_rule", bands},
                           {"clubs", clubs}}))});
}

// Only a club that has scored earns the reward of its band.
void SettleClub(Casino& casino, const Json& club, const Json& row, int64_t clubsInTable) {
  const Json rules = LeagueRules(casino);
  const std::string division = club["division"].Text();
  const int64_t rank = row["rank"].Integer(), moving = rules["moving"].Integer();
  for (Json band : rules["bands"]) {
    // The bands must go from the best down, as the first that reaches the rank is taken. With
    // down_to 1, 3 and 10, rank 2 skips the first, earns the second and stops.
    if (rank > band["down_to"].Integer() || row["club_score"].Integer() == 0) continue;
    const Json reward = rules["reward"].Copy();
    reward.Set("coin", band["coin"].Integer() * DivisionBeside(casino, division, 0)["times"].Integer());
    PostClubReward(casino, club, RewardList::wall, reward);
    break;
  }
  // With moving = 2 and 12 rows, ranks 1 and 2 go up, 11 and 12 down. In a table so short that
  // both hold, going up wins. This doesn't look at the score, unlike the reward.
  const Json next = DivisionBeside(casino, division,
                                   rank <= moving                 ? 1
                                   : rank > clubsInTable - moving ? -1
                                                                  : 0);
  // None at either end of the ladder, and the club stays where it is.
  if (!next.IsNone()) club.Set("division", next["key"]);
  LogInClub(casino, club, "season", rank);
}

Json SettleSeason(Casino& casino, const Call&) {
  // All tables are made before any club is settled: SettleClub changes divisions, and a club moved
  // up would otherwise turn up again in the next table and be settled twice.
  std::vector<std::vector<Json>> tables;
  for (Json division : LeagueRules(casino)["divisions"])
    tables.push_back(TableOf(casino, division["key"].Text()));
  const Json ranks = Json::Object();
  for (const Json& row : TableOf(casino, masterLeague))
    ranks.Set(std::string(masterLeague) + "/" + row["id"].Text(), row["rank"]);
  for (const std::vector<Json>& table : tables) {
    for (const Json& row : table) {
      ranks.Set(row["division"].Text() + "/" + row["id"].Text(), row["rank"]);
      // Rivals have no kept club, so just their ranks are noted. They do count in the size of the
      // table.
      if (const Json club = FindClub(casino, row["id"].Text()); !club.IsNone())
        SettleClub(casino, club, row, std::ssize(table));
    }
  }
  // Empties the points, so it waits until the clubs are settled; the events below then tell the
  // new division and the new end.
  BeginSeason(casino, ranks);
  for (const Json& club : AllClubs(casino))
    TellClub(casino, club, {ClubChangedEvent(casino, club), SeasonEvent(casino)});
  return {};
}

}  // namespace

void ScoreForClub(Casino& casino, const Json& club, int64_t points) {
  // Called for its effect: it begins a season if there is none, so that there are points to add
  // to.
  SeasonEvent(casino);
  Raise(club, "club_score", points);
  Raise(SeasonOf(casino)["points"], club["id"].Text(), points);
  TellClub(casino, club, {ClubChangedEvent(casino, club)});
}

Json SeasonEvent(Casino& casino) {
  // With no last ranks, the whole table of the first season is "new".
  if (SeasonOf(casino)["settled_at"].IsNone()) BeginSeason(casino, Json::Object());
  KeptTime(SeasonOf(casino), "settled_at", casino.Now() + LeagueRules(casino)["season"].Integer());
  return Event("set_club_league", Pick(SeasonOf(casino), {"settled_at"}));
}

Json FindRival(Casino& casino, const std::string& id) {
  const Json rival = FindBy(LeagueRules(casino)["rivals"], "id", id);
  return rival.IsNone() ? rival : RivalIn(casino, rival, ClubOf(casino)["division"].Text());
}

void AddClubLeague(Features& features) {
  features.Add("GET club_leaderboards",
               [](Casino& casino, const Call& call) { return ListAnswer(casino, GetLeague(casino, call)); });
  features.Add("timer club/season", SettleSeason);
}

}  // namespace tidewheel::server
