#pragma once

#include "fishing/game/player.h"

namespace tidewheel::fishing {

// Tells all players what a seat has done: copies of the template open in the middle of each screen, stay 5 s
// and close. Its child "TextPlayerId" gets the seat's number, and "TextScore" the score, if one is given.
Task<> ShowBigBoardsAsync(const Object& prefab, Object& parent, const Player& seat,
                          std::optional<int64_t> score = {});

}  // namespace tidewheel::fishing
