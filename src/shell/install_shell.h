#pragma once

namespace tidewheel {

class Container;
class Types;

namespace shell {

// Binds the services of this folder in the game's container. They need those of net and of core::Utils, a
// Catalog and a RemoteContent.
void InstallShell(Container& game);

// Lets scenes name the components of this folder.
void AddShellTypes(Types& types);

}  // namespace shell
}  // namespace tidewheel
