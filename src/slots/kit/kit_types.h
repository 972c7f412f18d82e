#pragma once

namespace tidewheel {
class Types;
}

namespace tidewheel::legacy {

// Lets scenes name the components of this folder.
void AddKitTypes(Types& types);

}  // namespace tidewheel::legacy
