#include "server/store/promotions.h"

#include "engine/json/record.h"
#include "server/account/player.h"

namespace tidewheel::server {
namespace {

Json OfferEvent(const char* name, const Json& more = Json::Object()) {
  more.Set("name", name);
  more.Set("iap_item_group", name);
  return Event("update_iap_gift", more);
}

Json NoOffer(std::string_view name) { return Event("remove_iap_gift", Json::Object({{"name", name}})); }

Json BankruptOffer(Casino& casino) {
  return OfferEvent("bankrupt_offer", Json::Object({{"metadata", casino.Kept("purchases")["peak"]}}));
}

}  // namespace

Json OfferEvents(Casino& casino) {
  WatchCoins(casino);
  const Json kept = casino.Kept("purchases"),
             ofToday = Json::Object({{"add_to_floating", true}, {"end_time", casino.DayEnd()}});
  return Json::Array({OfferEvent("treasure_offer"),
                      kept["daily_bought"] == Json(casino.Today()) ? NoOffer("daily_offer")
                                                                   : OfferEvent("daily_offer", ofToday),
                      kept["is_bankrupt"] == true ? BankruptOffer(casino) : NoOffer("bankrupt_offer")});
}

Json UseOffer(Casino& casino, const std::string& name, const std::string& pack) {
  if (name == "daily_offer") {
    const int64_t today = casino.Today();
    if (!pack.empty() && pack != std::to_string(today)) return {};  // that of another day
    casino.Kept("purchases").Set("daily_bought", today);
  } else if (name == "bankrupt_offer") {
    casino.Kept("purchases").Set("is_bankrupt", false);
  } else {
    return {};
  }
  return NoOffer(name);
}

Json WatchCoins(Casino& casino) {
  const Json kept = casino.Kept("purchases");
  const int64_t coins = AmountOf(casino, "coin");
  if (coins > FromJson<int64_t>(kept["peak"]["peek_coin"])) {
    kept.Set("peak", Json::Object({{"peek_coin", coins}, {"peek_time", casino.Now()}}));
  }
  if (coins >= casino.data["store"]["bankrupt_below"].Integer() || kept["is_bankrupt"] == true) return {};
  kept.Set("is_bankrupt", true);
  return BankruptOffer(casino);
}

}  // namespace tidewheel::server
