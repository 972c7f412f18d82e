#pragma once

namespace tidewheel {
class Container;
class Types;
}  // namespace tidewheel

namespace tidewheel::store {

// Binds the catalogue and the ways to pay in the game's container. They need the services of the account and
// of the bridges, and the phone's IPurchaseService.
void InstallStore(Container& game);

// Lets scenes name the components of this folder.
void AddStoreTypes(Types& types);

}  // namespace tidewheel::store
