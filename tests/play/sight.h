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

// A tap on what has this name: "Tab#2" is the third, "Tab=Bank" the one with this text, and "x" closes the
// front window. Whether it was there.
bool Take(app::Game& game, const std::string& step);

// The badges and amounts, as he sees them without a tap.
Sight SeeLobby(app::Game& game);
// From the lobby through all windows, and back.
Sight SeeAll(app::Game& game);

// The texts that only one of the two has, a line each; of what he has opened both times.
std::string Difference(const Sight& before, const Sight& after);

}  // namespace tidewheel::play
