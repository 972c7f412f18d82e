#pragma once

namespace tidewheel {

class Types;

// Lets scenes name what players use.
void AddControlTypes(Types& types);

}  // namespace tidewheel
