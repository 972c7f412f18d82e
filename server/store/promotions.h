#pragma once

#include "server/base/casino.h"

// The offers beside the store: "treasure_offer" for ever, in the lobby; "daily_offer" once a day, floating;
// and "bankrupt_offer" once for each time that the player has run out of coins.
namespace tidewheel::server {

// The events that tell which of them he has now, and which not: he may never have heard that one is gone.
// None of them opens a window.
Json OfferEvents(Casino& casino);

// He has bought of this offer, as this pack. Gives the event that takes it away, if that is so.
Json UseOffer(Casino& casino, const std::string& name, const std::string& pack);

// After his coins have changed. Gives the event of an offer that this brings, if any.
Json WatchCoins(Casino& casino);

}  // namespace tidewheel::server
