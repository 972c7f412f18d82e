#pragma once

#include "server/base/casino.h"

// The wheel that pays once a day, in the lobby, from a player's second day on: the content's
// daily_wheel.json.
//
// Kept("wheel") has the last "day" that he was here, his "streak", and the events of the turns that are still
// "owed" to him.
namespace tidewheel::server {

// For a replay that he has bought. Gives its event.
Json TurnWheelAgain(Casino& casino, const Json& product);

}  // namespace tidewheel::server
