#pragma once

namespace tidewheel {
class Types;
}

namespace tidewheel::legacy {

// Lets the scene "slots/kit/gallery" name its own components: they play what titles copy from there.
void AddGalleryTypes(Types& types);

}  // namespace tidewheel::legacy
