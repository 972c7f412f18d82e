#pragma once

#include <string>
#include <vector>

#include "engine/object/object.h"

namespace tidewheel::app {

// What is wrong with the texts and buttons that can be seen now, below one object or all over the screen; a
// line each:
//
//   Store/Pack/Price "1,000,000" runs out of its box
//
// A text may be cut, run out of its box or the screen, be too small to read, lie on another one, show a key
// or an unfilled place, or be English while the game speaks Chinese. A button or a bar of a game may cover a
// text or another button, and a window may run out of the screen. What people have written may end in an
// ellipsis and be in any language; what lies in a mask may be partly out of sight. Ask when all is at rest.
std::vector<std::string> Proofread(Object* under = nullptr);

}  // namespace tidewheel::app
