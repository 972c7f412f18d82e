#pragma once

namespace tidewheel {

class Container;
class Types;

namespace tournaments {

// Matches on one game, which players join with tickets.
void InstallTournaments(Container& game);
void AddTournamentTypes(Types& types);

}  // namespace tournaments
}  // namespace tidewheel
