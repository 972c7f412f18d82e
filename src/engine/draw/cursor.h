#pragma once

namespace tidewheel {

// The mouse's cursor, over the game's window.
void ShowCursor(bool isShown);

}  // namespace tidewheel
