#pragma once

#include "server/base/call.h"
#include "server/base/casino.h"

// Company for somebody who plays alone: the people of content/server/social.json. They accept whoever asks,
// greet a new friend and answer him, each after a moment. One with "asks" asks himself: "at_first" a new
// player, "later" one who has made a friend of the house, as he comes back from a game: it never lies over
// one.
namespace tidewheel::server {

// The player has just done this; where none of them is concerned, nothing comes of it.
void LetTheHouseAccept(Casino& casino, PlayerId asked, const Json& requestId);
void LetTheHouseGreet(Casino& casino, PlayerId newFriend);
void LetTheHouseAnswer(Casino& casino, const Json& conversation);

}  // namespace tidewheel::server
