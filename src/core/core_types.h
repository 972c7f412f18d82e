#pragma once

namespace tidewheel {

class Types;

namespace core {

// Lets scenes name the components of this folder.
void AddCoreTypes(Types& types);

}  // namespace core
}  // namespace tidewheel
