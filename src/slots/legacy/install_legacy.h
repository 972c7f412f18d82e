#pragma once

namespace tidewheel {

class Container;
class Types;

namespace legacy {

// Binds what titles of the older kind share in the game's container.
void InstallLegacy(Container& game);

// Lets scenes name the components of this folder.
void AddLegacyTypes(Types& types);

}  // namespace legacy
}  // namespace tidewheel
