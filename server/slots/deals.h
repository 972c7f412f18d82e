#pragma once

#include <random>
#include <string>

#include "server/base/casino.h"

// Results that stand ready in a file of their own, deals/<game>.json, which is read when somebody plays the
// game. tools/deal_titles writes it from tools/titles/<game>.py; docs/deals.md tells what a result may hold.
//
// Its "results" are deals: each is one result, or results that belong together, such as a bet with its free
// games, or it has "any" of some deals, of which none comes twice running. Apart from that, what has come
// says nothing about what comes.
//
//   {"name": "free", "weight": 3, "any": [{"run": [{"win": 0, "events": […], "game": {…}}, …]}, …]}
//
// Without a weight it is 1. A run may draw single results from the file's "spins", each of which then has
// this "game", and these events after its own:
//
//   {"of": "sky", "game": {"freespins": 0, "free_played": 8}, "events": [{"type": "bet_finish"}]}
//
// A result that lets the player choose his free games ends its run, and names a table of the file's
// "free_modes". That has deals for each choice, with the "game" that the result then has. The last result of
// these may let him choose again.
//
//   {"events": […], "free_modes": "chests"}
//   "free_modes": {"chests": {"1": [{"game": {"freespins": 8}, "any": […]}], "2": […]}}
//
// What the first result of a deal has as "announced" is told by the result before it, as the "next" in its
// "game". So another deal comes first, drawn like any.
//
// Tests and the driver can say what the player's next visit to a game begins with: deals, or their names. A
// table may stand in place of its name there.
//
//   {"on": "results", "game": "derby", "first": ["bonus", {"win": 0, "events": […]}]}
namespace tidewheel::server {

// Deals to one player. All that it gives is a copy.
class Dealer {
 public:
  // From such a file. `drawn` is an object that keeps what has come last.
  Dealer(const Json& file, const Json& drawn, std::mt19937_64& random)
      : _file(file), _drawn(drawn), _random(random) {}

  // An array of results: of any deal, by their weights, or of the one with this name.
  Json Deal();
  Json DealNamed(const std::string& name);
  // The same of a deal that needn't stand in the file. The deck is what its cards are known by.
  Json ResultsOf(const Json& deal, const std::string& deck = {});

  struct FreeGames {
    Json game, results;
  };
  // What this choice from a table, or from that of this name, brings. Both are none where there is no such
  // mode.
  FreeGames Choose(const Json& table, const std::string& mode);

 private:
  Json DrawRun(const Json& run);
  size_t DrawCard(const std::string& deck, size_t count);

  const Json _file, _drawn;
  std::mt19937_64& _random;
};

// One of the deals, by its weight.
size_t DrawByWeight(std::mt19937_64& random, const Json& deals);

// What is left of those that the player is to get first in this game. To be read and written.
Json NamedDeals(Casino& casino, const std::string& game);
Json NameDeals(Casino& casino, const Call& script);

}  // namespace tidewheel::server
