#include <algorithm>

#include "engine/json/record.h"
#include "server/account/people.h"
#include "server/account/words.h"
#include "server/base/events.h"
#include "server/base/features.h"
#include "server/videos/videos.h"

// The awards of content/server/ranks.json. Each ranks by a member of its entries: the videos of the week if
// it can be replayed, else the house's players and the one who asks.
namespace tidewheel::server {
namespace {

constexpr size_t awardPlaces = 10;

Json AwardEntryOf(Casino& casino) {
  const Json profile = PublicProfile(casino);
  const Json entry = Pick(profile, {"avatar", "nickname", "nationality", "coin", "box", "level"});
  entry.Set("user_id", casino.player);
  entry.Set("gems", profile["gem"]);
  entry.Set("vip", profile["vip_level"]);
  return entry;
}

std::vector<Json> AwardCandidates(Casino& casino, bool withVideos) {
  std::vector<Json> entries;
  if (!withVideos) {
    for (Json person : casino.data["people"]["players"]) {
      if (person["id"].Integer() != casino.player)
        entries.push_back(AwardEntryOf(casino.As(person["id"].Integer())));
    }
    entries.push_back(AwardEntryOf(casino));
    return entries;
  }
  for (const Json& video : RankedVideos(casino)) {
    const Json entry = entries.emplace_back(AwardEntryOf(casino.As(video["user_id"].Integer())));
    for (const char* each : {"ratio", "win"}) entry.Set(each, video[each]);
    entry.Set("game_name", video["game"]);
    entry.Set("thumbnail", casino.url + video["thumbnail"].Text());
    entry.Set("url", casino.url + video["film"].Text());
  }
  return entries;
}

// 1,234,567; a real as it is.
std::string AwardNumber(const Json& number) {
  return number.Kind() == JsonKind::Integer ? Grouped(number.Integer()) : number.Text();
}

Json RankedAward(Casino& casino, const Json& rules) {
  const Json award = Pick(rules, {"special_value", "can_replay"}), items = ListIn(award, "rank_items");
  for (const char* each : {"name", "description", "item_name"})
    award.Set(each, InHisWords(casino, rules[each]));
  const std::string by = rules["by"].Text();
  if (by.empty()) return award;
  std::vector<Json> entries = AwardCandidates(casino, FromJson<bool>(rules["can_replay"]));
  std::ranges::stable_sort(entries, std::greater(),
                           [&](const Json& each) { return FromJson<double>(each[by]); });
  for (size_t i = 0; i < std::min(entries.size(), awardPlaces); ++i) {
    entries[i].Set("order", i + 1);
    entries[i].Set("value", rules["sign"].Text() + AwardNumber(entries[i][by]));
    items.Append(entries[i]);
  }
  return award;
}

Json GetAwards(Casino& casino, const Call&) {
  const Json event = Event("custom_feature");
  for (const char* page : {"categories", "hall_of_fame"}) {
    for (Json rules : casino.data["ranks"][page]) ListIn(event, page).Append(RankedAward(casino, rules));
  }
  return Events({event});
}

}  // namespace

void AddFeaturedAwards(Features& features) { features.Add("GET custom_features", GetAwards); }

}  // namespace tidewheel::server
