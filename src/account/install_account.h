#pragma once

namespace tidewheel {

class Container;
class Types;

namespace account {

// Binds the player and what is his in the game's container, beside the services of the shell and the lobby.
// They use an IStoreWindows, if there is one.
void InstallAccount(Container& game);

// Lets scenes name the components of this folder.
void AddAccountTypes(Types& types);

}  // namespace account
}  // namespace tidewheel
