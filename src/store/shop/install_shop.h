#pragma once

namespace tidewheel {
class Container;
class Types;
}  // namespace tidewheel

namespace tidewheel::store {

// Binds the ways to the store's windows in the game's container, beside the services of InstallStore.
void InstallShop(Container& game);

// Lets scenes name the components of this folder.
void AddShopTypes(Types& types);

}  // namespace tidewheel::store
