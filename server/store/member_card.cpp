#include "server/store/member_card.h"

#include <algorithm>
#include <chrono>

#include "engine/json/record.h"
#include "server/base/features.h"
#include "server/giving/packages.h"

namespace tidewheel::server {
namespace {

enum DayOfCard { withoutCard = -1, missed, collected, toCome };

int64_t DayOf(int64_t seconds) { return seconds / secondsOfDay; }

}  // namespace

void DeliverDailyOfCard(Casino& casino) {
  using namespace std::chrono;
  const Json held = casino.Kept("purchases")["subscription"];
  const auto end = FromJson<int64_t>(held["expire_at"]);
  if (end <= casino.Now()) return;
  const Json daily = FindBy(casino.data["store"]["subscription_cards"], "name", held["card"].Text())["daily"];
  const Json kept = casino.Kept("member_card");
  auto had = FromJson<std::vector<int64_t>>(ListIn(kept, "days"));
  const int64_t today = casino.Today();
  for (int64_t& each : had) each = std::min(each, today);
  if (daily.IsNone() || (!had.empty() && had.back() == today)) return;

  const year_month_day date{sys_days(days(today))};
  const int64_t first = today - unsigned(date.day()) + 1;
  const int64_t after = first + unsigned((date.year() / date.month() / last).day());
  const int64_t since = DayOf(KeptTime(held, "since", casino.Now()));
  const Json calendar = Json::Array();
  for (int64_t each = first; each < after; ++each) {
    const bool isHeld = each >= since && each <= DayOf(end - 1);
    calendar.Append(int{std::ranges::count(had, each) ? collected
                        : !isHeld                     ? withoutCard
                        : each < today                ? missed
                                                      : toCome});
  }
  std::erase_if(had, [&](int64_t each) { return each < first; });
  had.push_back(today);
  kept.Set("days", ToJson(had));

  const Json package = daily.Copy();
  package.Set("category", "transfer_member_card");
  package.Set("metadata", Json::Object({{"month", unsigned(date.month())}, {"content", calendar}}));
  KeepPackage(casino, package);
}

void AddMemberCard(Features& features) {
  for (Moment moment : {Moment::inLobby, Moment::returned, Moment::midnight})
    features.On(moment, [](Casino& casino, const Occasion&) { DeliverDailyOfCard(casino); });
}

}  // namespace tidewheel::server
