#pragma once

namespace tidewheel {

class Types;

namespace legacy {

// Lets scenes name the components of this folder.
void AddLegacyTypes(Types& types);

}  // namespace legacy
}  // namespace tidewheel
