/*
 * Answers "GET custom_features" with one event that holds two lists of awards, "categories" and
 * "hall_of_fame". The candidates are gathered once per call, with the casino switched to each
 * player in turn, and serve all awards. Each award then sorts its own list of them and keeps
 * copies of the first ten.
 */
#include <algorithm>

#include "engine/json/record.h"
#include "server/account/accounts.h"
#include "server/account/people.h"
#include "server/account/player.h"
#include "server/account/words.h"
#include "server/base/events.h"
#include "server/base/features.h"
#include "server/videos/videos.h"

// The awards of content/server/ranks.json. Each ranks by a member of its entries: the videos of the week if
// it can be replayed, else all players.
namespace tidewheel::server {
namespace {

constexpr size_t awardPlaces = 10;

Json AwardEntryOf(Casino& casino) {
  const Json entry = Pick(BriefInfo(casino), {"avatar", "nickname", "nationality"}),
             balance = BalanceOf(casino);
  entry.Set("user_id", casino.player);
  for (const char* each : {"coin", "box"}) entry.Set(each, balance[each]);
  entry.Set("gems", balance["gem"]);
  // The kept data are nested: "level" comes from ["level"]["level"], "vip" from
  // ["vip"]["vip_level"].
  for (auto [name, member] : {std::pair("level", "level"), {"vip", "vip_level"}})
    entry.Set(name, casino.Kept("player")[name][member]);
  return entry;
}

// Those of the week's films, and all players.
struct AwardCandidates {
  explicit AwardCandidates(Casino& casino) {
    for (PlayerId player : AllPlayers(casino)) players.push_back(AwardEntryOf(casino.As(player)));
    for (const Json& video : VideoRankings(casino).OfAll()) {
      // The entry shares its data with the element in films, so what is set on it below shows up
      // in the list.
      const Json entry = films.emplace_back(AwardEntryOf(casino.As(video["user_id"].Integer())));
      for (const char* each : {"ratio", "win"}) entry.Set(each, video[each]);
      entry.Set("game_name", video["game"]);
      entry.Set("thumbnail", casino.url + video["thumbnail"].Text());
      entry.Set("url", casino.url + video["film"].Text());
    }
  }
  std::vector<Json> players, films;
};

// 1,234,567; a real as it is.
std::string AwardNumber(const Json& number) {
  return number.Kind() == JsonKind::Integer ? Grouped(number.Integer()) : number.Text();
}

Json RankedAward(Casino& casino, const AwardCandidates& all, const Json& rules) {
  const Json award = Pick(rules, {"special_value", "can_replay"}), items = ListIn(award, "rank_items");
  for (const char* each : {"name", "description", "item_name"})
    award.Set(each, InHisWords(casino, rules[each]));
  const std::string by = rules["by"].Text();
  // Without a "by" there is nothing to sort for, and the award goes out with its texts and an
  // empty "rank_items".
  if (by.empty()) return award;
  std::vector<Json> entries = FromJson<bool>(rules["can_replay"]) ? all.films : all.players;
  // Equals keep the order in which the candidates were gathered.
  std::ranges::stable_sort(entries, std::greater(),
                           [&](const Json& each) { return FromJson<double>(each[by]); });
  for (size_t i = 0; i < std::min(entries.size(), awardPlaces); ++i) {
    // The same candidate can win several awards, with another order and value in each, so these
    // are set on a copy.
    const Json item = entries[i].Copy();
    item.Set("order", i + 1);
    // With the sign "+", an integer 1234567 becomes "+1,234,567".
    item.Set("value", rules["sign"].Text() + AwardNumber(item[by]));
    items.Append(item);
  }
  return award;
}

Json GetAwards(Casino& casino, const Call&) {
  const Json event = Event("custom_feature");
  const AwardCandidates all(casino);
  for (const char* page : {"categories", "hall_of_fame"}) {
    for (Json rules : casino.data["ranks"][page]) ListIn(event, page).Append(RankedAward(casino, all, rules));
  }
  return Events({event});
}

}  // namespace

void AddFeaturedAwards(Features& features) { features.Add("GET custom_features", GetAwards); }

}  // namespace tidewheel::server
