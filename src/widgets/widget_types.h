#pragma once

namespace tidewheel {

class Types;

namespace widgets {

// Lets scenes name the components of this folder.
void AddWidgetTypes(Types& types);

}  // namespace widgets
}  // namespace tidewheel
