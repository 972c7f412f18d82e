#pragma once

#include <string>
#include <utility>
#include <vector>

#include "engine/json/json.h"

// What the small server deals (see server/slots/deals.h), as tests look at it.
namespace tidewheel {

// Each file of it, by the name of the game.
const Json& HouseDeals();
std::vector<std::string> DealtGames();

// The deals themselves, with those in "any" of another in its place.
std::vector<Json> SingleDeals(const Json& deals);

// What one of these deals, or this one, wins on average, in bets. That counts the free games that the player
// chooses after it.
double MeanWin(const Json& file, const Json& deals);

// The wins by lines that a result tells of, in whichever event and form.
struct ToldWin {
  std::vector<std::pair<std::string, size_t>> lines;  // of which symbol, and how many
  double bets = 0;                                    // that all of them win
};
ToldWin WinIn(const Json& result, const Json& wilds);

}  // namespace tidewheel
