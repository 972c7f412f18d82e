#pragma once

#include "engine/ui/canvas.h"

namespace tidewheel {

// The canvas that an object lies on, the outermost one.
Canvas* RootCanvas(const Object& object);

// Draws an object over all that lies on the canvas beside `like`: a list that is open, something dragged.
// Among those, higher ones lie over lower ones.
void PutOnTop(Object& object, const Object& like, int order);

}  // namespace tidewheel
