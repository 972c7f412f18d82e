#include "server/store/vip.h"

#include <algorithm>

#include "engine/json/record.h"
#include "server/account/player.h"
#include "server/base/events.h"
#include "server/base/features.h"

namespace tidewheel::server {
namespace {

Json CollectFreeCoins(Casino& casino, const Call&) {
  const Json bonus = FreeBonusEvent(casino);
  if (casino.Now() < bonus["zuv_at"].Integer() + bonus["interval"].Integer()) {
    throw Refusal(422, "too early", bonus);
  }
  const Json gift = Json::Object({{"coin", bonus["amount"]}});
  Award(casino, gift);
  casino.Kept("free_coins").Set("collected_at", casino.Now());
  return Events({FreeBonusEvent(casino), Event("change_balance", gift)});
}

}  // namespace

Json VipLevelOf(Casino& casino) {
  const Json levels = casino.data["store"]["vip_levels"];
  return levels[std::min(FromJson<size_t>(casino.Kept("player")["vip"]["vip_level"]), levels.Size() - 1)];
}

Json VipEvent(Casino& casino) {
  const Json vip = casino.Kept("player")["vip"].Copy(), level = VipLevelOf(casino);
  for (const char* limit : {"chip_max_bet", "gem_max_bet"}) vip.Set(limit, level[limit]);
  return Event("sync_self_vip_info", vip);
}

std::vector<Json> AddVipPoints(Casino& casino, int64_t points) {
  const Json vip = casino.Kept("player")["vip"], levels = casino.data["store"]["vip_levels"];
  const int64_t has = vip["vp"].Integer() + points;
  vip.Set("vp", has);
  const std::pair before(FromJson<size_t>(vip["vip_level"]), FromJson<size_t>(vip["vip_sub_level"]));

  std::vector<Json> gifts;
  for (size_t level = 0; level < levels.Size(); ++level) {
    for (size_t step = 0; step < levels[level]["steps"].Size(); ++step) {
      const int64_t needed = levels[level]["steps"][step].Integer();
      vip.Set("next_vip_level", level);
      vip.Set("next_vip_sub_level", step);
      vip.Set("vp_next", needed);
      if (std::pair(level, step) <= before) continue;
      if (has < needed) return gifts;
      vip.Set("vip_level", level);
      vip.Set("vip_sub_level", step);
      if (step == 0) gifts.push_back(levels[level]["gift"]);
    }
  }
  return gifts;
}

Json FreeBonusEvent(Casino& casino) {
  return Event("set_free_bonus",
               Json::Object({{"zuv_at", KeptTime(casino.Kept("free_coins"), "collected_at", casino.Now())},
                             {"interval", casino.data["store"]["free_coins_interval"]},
                             {"amount", VipLevelOf(casino)["free_coins"]}}));
}

void AddFreeCoins(Features& features) {
  features.Add("PUT free_bonus/get_free_coins", CollectFreeCoins);
  features.On(Moment::signedIn, [](Casino& casino, const Occasion& occasion) {
    occasion.events.Append(FreeBonusEvent(casino));
  });
}

}  // namespace tidewheel::server
