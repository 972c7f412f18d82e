#pragma once

namespace tidewheel {

class Types;

// Lets scenes name the components of this folder.
void AddPropTypes(Types& types);

}  // namespace tidewheel
