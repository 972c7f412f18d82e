#pragma once

#include "server/base/casino.h"

namespace tidewheel::server {

// What the first of some results surely brings.
enum class Luck { none, win, freeSpins };

// Makes results for a game session when few lie ahead of the player. Each has an id above all before, and is
// for the standard bet. Free spins follow the result that has brought them; nothing follows one that lets the
// player choose them, until he has.
void MakeResults(Casino& casino, const Json& session, Luck luck = Luck::none);

// What the player sees who has never played there: a result that ends its bet.
Json MakeFirstResult(Casino& casino, const Json& session);

// Draws the free games that the last result lets him choose, and gives {"events", "batch"}: how the game
// stands then, and all results ahead. Asked again after the same result, for whatever mode, it gives the
// first answer.
Json ChooseFreeMode(Casino& casino, const Json& session, const std::string& mode);

}  // namespace tidewheel::server
