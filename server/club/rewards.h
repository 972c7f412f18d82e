#pragma once

#include "server/club/clubs.h"

// What a club's members can collect, each once and until its deadline. A "personal" one is for whoever takes
// it; any other is collected by those who lead, and shared among all. The house's do so after a while.
namespace tidewheel::server {

enum class RewardList { wall, loot };

// `reward` has "type", "messages" and amounts: "coin", "chip", "coffer", "gem". The members are told.
void PostClubReward(Casino& casino, const Json& club, RewardList list, const Json& reward);
// Both lists, and what it costs to collect all.
void AppendClubRewards(Casino& casino, const Json& club, const Json& events);

}  // namespace tidewheel::server
