#pragma once

namespace tidewheel {
class Types;
}

namespace tidewheel::legacy {

// Lets scenes name the components of this folder.
void AddBonusTypes(Types& types);

}  // namespace tidewheel::legacy
