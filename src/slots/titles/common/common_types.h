#pragma once

namespace tidewheel {
class Types;
}

namespace tidewheel::legacy {

// Lets scenes name what the titles of the older machine share.
void AddCommonTitleTypes(Types& types);

}  // namespace tidewheel::legacy
