#pragma once

#include "fishing/game/player.h"

namespace tidewheel::fishing {

// Tells all screens what a seat has done: a copy of the template opens in the middle of each, stays 5 s and
// closes. Its child "TextPlayerId" gets the seat's number, and "TextScore" the score, if one is given.
Task<> ShowBigBoardsAsync(const Object& prefab, Object& parent, const Player& seat,
                          std::optional<int64_t> score = {});

}  // namespace tidewheel::fishing
