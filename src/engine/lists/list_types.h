#pragma once

namespace tidewheel {

class Types;

// Lets scenes name what scrolls.
void AddListTypes(Types& types);

}  // namespace tidewheel
