#include "server/calls.h"

namespace tidewheel::server {
namespace {

// The reward for a video that the player has watched.
Json RewardAd(Casino& casino, const Call& call) {
  call.Field("placement_id");
  constexpr int64_t coins = 1000;
  Json balance = casino.Kept("player")["balance"];
  balance.Set("coin", balance["coin"].Integer() + coins);
  return Json::Object({{"events", Json::Array({Event("change_balance", Json::Object({{"coin", coins}}))})}});
}

}  // namespace

void AddFreeBonus(Calls& calls) { calls.Add("PUT free_bonus/ad_bonus", RewardAd); }

}  // namespace tidewheel::server
