#pragma once

namespace tidewheel {

class Types;

// Lets scenes name what shows: cameras, canvases, pictures, texts and what is around them.
void AddGraphicTypes(Types& types);

}  // namespace tidewheel
