#pragma once

namespace tidewheel {

class Types;

namespace legacy {

// Lets scenes name the looks of symbols.
void AddEffectTypes(Types& types);

}  // namespace legacy
}  // namespace tidewheel
