#pragma once

#include "server/base/casino.h"

// In each level of a game, a ranked video scores its ratio for its owner's club. The first club holds the
// level if it has the required score. The rules are in content/server/ranks.json.
namespace tidewheel::server {

// The levels that a club holds, each with its prize and the club's best players there.
Json TerritoriesOf(Casino& casino, const Json& club);

}  // namespace tidewheel::server
