#pragma once

namespace tidewheel {

class Container;
class Types;

namespace account {

// Binds the services of this folder in the game's container. They need those of signing in, the player and
// what a phone has.
void InstallSettings(Container& game);

// Lets scenes name the components of this folder.
void AddSettingsTypes(Types& types);

}  // namespace account
}  // namespace tidewheel
