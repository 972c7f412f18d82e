#pragma once

namespace tidewheel {

class Container;
class Types;

namespace account {

// Binds what signs the player in in the game's container, beside the services of the account. It needs the
// shell::AppInfo and the Secrets there.
void InstallSignIn(Container& game);

// Lets scenes name the components of this folder.
void AddSignInTypes(Types& types);

}  // namespace account
}  // namespace tidewheel
