#include "server/account/player.h"
#include "server/base/events.h"
#include "server/base/features.h"

namespace tidewheel::server {
namespace {

// The reward for a video that the player has watched.
Json RewardAd(Casino& casino, const Call& call) {
  call.Field("placement_id");
  const Json reward = Json::Object({{"coin", 1000}});
  Award(casino, reward);
  return Events({Event("change_balance", reward)});
}

}  // namespace

void AddFreeBonus(Features& features) { features.Add("PUT free_bonus/ad_bonus", RewardAd); }

}  // namespace tidewheel::server
