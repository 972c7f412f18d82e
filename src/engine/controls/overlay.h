#pragma once

#include "engine/ui/canvas.h"

namespace tidewheel {

// Draws an object over all that lies on the canvas beside `like`: a list that is open, something dragged.
// Among those, higher ones lie over lower ones.
void PutOnTop(Object& object, const Object& like, int order);

}  // namespace tidewheel
