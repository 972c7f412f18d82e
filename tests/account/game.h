#pragma once

#include "account/current_user.h"
#include "tests/shell/lobby/game.h"

namespace tidewheel::account {

// The game with a player in it: see LobbyTest.
class AccountTest : public shell::LobbyTest {};

}  // namespace tidewheel::account
