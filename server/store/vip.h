#pragma once

#include "server/base/casino.h"

namespace tidewheel::server {

// The entry of store.json's "vip_levels" for the player's level: "steps", "free_coins", "gift", and the
// highest bets in the VIP hall.
Json VipLevelOf(Casino& casino);
// Tells him his grade, and what he may bet.
Json VipEvent(Casino& casino);

// Raises his grade as far as the points reach; it never falls. Gives the gifts of the levels that he has
// arrived at, which are still to be awarded.
std::vector<Json> AddVipPoints(Casino& casino, int64_t points);

// Tells when he can collect free coins again, and how many.
Json FreeBonusEvent(Casino& casino);

}  // namespace tidewheel::server
