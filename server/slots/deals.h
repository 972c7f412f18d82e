#pragma once

#include <random>
#include <string>

#include "server/base/casino.h"

// Results that stand ready in a game's file. Its "results" are deals: each is one result, or results that
// belong together, such as a bet with its free games:
//
//   {"name": "bonus", "weight": 3, "run": [{"win": 0, "events": […], "game": {…}}, …]}
//
// Without a weight it is 1. A result that lets the player choose his free games ends its run, and names a
// table of the file's "free_modes". That has deals for each choice, with the "game" that the result then has:
//
//   {"events": […], "free_modes": "chests"}
//   "free_modes": {"chests": {"1": [{"game": {"freespins": 8}, "run": […]}, …], "2": […]}}
//
// Tests and the driver can say what the player's next visit to a game begins with: deals, or their names. A
// table may stand in place of its name there.
//
//   {"on": "results", "game": "derby", "first": ["bonus", {"win": 0, "events": […]}]}
namespace tidewheel::server {

// Copies: of one by its weight, and of the one with this name.
Json DrawDeal(std::mt19937_64& random, const Json& deals);
Json FindDeal(const Json& deals, const std::string& name);

Json ResultsOf(const Json& deal);

// What is left of those that the player is to get first in this game. To be read and written.
Json NamedDeals(Casino& casino, const std::string& game);
Json NameDeals(Casino& casino, const Call& script);

}  // namespace tidewheel::server
