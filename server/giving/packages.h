#pragma once

#include "server/base/casino.h"

namespace tidewheel::server {

// Keeps a package for the player until he takes it, and tells him. It has a "category", which names its
// window, any of "coin", "gem", "box" and "chip", and may have a "content" to read and "metadata":
//
//   "transfer_from_player"   {"sender_id", "sender_avatar"}
//   "transfer_rank"          {"rank"}
//   "transfer_member_card"   {"month", "content": [the state of each day]}
void DeliverPackage(Casino& casino, const Json& package);
// The same without telling him: he hears of it as he arrives in the lobby. Gives it with its "id".
Json KeepPackage(Casino& casino, const Json& package);

}  // namespace tidewheel::server
