#pragma once

namespace tidewheel {

class Container;
class Types;

namespace shell {

// Binds the services of this folder in the game's container, beside those of the shell. They need an IPlayer,
// and use an ITournaments, an ISubscriptions, an IGameSessionRecord and an IChat, if there are any.
void InstallLobby(Container& game);

// Lets scenes name the components of this folder.
void AddLobbyTypes(Types& types);

}  // namespace shell
}  // namespace tidewheel
