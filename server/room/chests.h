#pragma once

#include "server/room/room.h"

// Keys and chests. A "room" has them by its "chests", which are the rounds of its bonus:
//
//   "chests": [{"picks": 6, "boosts": [2, 3, …]}, …]       twelve boosts in each; as many chests as picks
//
// Its "machine" names the symbol that is a key: "collects". Each key opens one chest for its owner. When the
// last is taken all in the room see the bonus, in which each chest wins the bet of its key times a boost.
//
// Tests and the driver can have the house take all chests but some, and say what the next bonus picks. Chests
// that it leaves out win their bet.
//
//   {"on": "chests", "zone": 23, "free": [4], "rounds": [[{"index": 4, "boost": 3}], …]}
namespace tidewheel::server {

// Gives the player the keys that a result lets him "collect", at the session's bet.
void BookKeys(Casino& casino, const Json& session, const Json& result);
// Appends "add_keys" for each of these records whose result has brought some, however often it is confirmed.
void TellOfKeys(const Json& session, const Json& records, const Json& events);

// A spin of one of the house's players, who uses a key at once. Nothing in a room without chests.
void SpinForChest(Casino& guest, int64_t zone);

}  // namespace tidewheel::server
