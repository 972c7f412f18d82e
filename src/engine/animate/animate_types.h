#pragma once

namespace tidewheel {

class Types;

// Lets scenes name what plays clips.
void AddAnimateTypes(Types& types);

}  // namespace tidewheel
