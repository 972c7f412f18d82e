/*
 * Shows or hides the mouse cursor through SDL's global switch.
 */
#include "engine/draw/cursor.h"

#include <SDL.h>

namespace tidewheel {

void ShowCursor(bool isShown) { SDL_ShowCursor(isShown ? SDL_ENABLE : SDL_DISABLE); }

}  // namespace tidewheel
