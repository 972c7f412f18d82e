#pragma once

#include <map>
#include <set>
#include <string>
#include <vector>

#include "tests/app/game.h"

namespace tidewheel::play {

// What a player reads of what is his: in the lobby's bars, and in each window that tells how he stands. What
// passes by itself, such as the time left, isn't in it, nor in which order the rows are.
//
// A new start of the game has all of it from the server. So what he saw before has to be the same; without
// the badges, if he reads what they tell of.
using Sight = std::map<std::string, std::multiset<std::string>>;

// The badges and amounts, as he sees them without a tap.
Sight SeeLobby(app::Game& game);
// From the lobby through all windows, and back.
Sight SeeAll(app::Game& game);

// The texts that only one of the two has, a line each; of what he has opened both times.
std::string Difference(const Sight& before, const Sight& after);

}  // namespace tidewheel::play
