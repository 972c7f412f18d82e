#pragma once

namespace tidewheel {

class Types;

namespace slots {

// Lets scenes name the components of this folder.
void AddReelSetTypes(Types& types);

}  // namespace slots
}  // namespace tidewheel
