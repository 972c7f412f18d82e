#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "engine/draw/input.h"

struct SDL_Window;
union SDL_Event;

namespace tidewheel {

// Turns the window system's events into ours.
class SdlInput {
 public:
  std::optional<InputEvent> Translate(const SDL_Event& event, SDL_Window* window);

 private:
  // A finger keeps its number until it is lifted; the next one down takes the lowest free number.
  int NumberOf(int64_t finger);
  std::optional<InputEvent> Pointer(InputEvent::Type type, int64_t finger, Vector2 position);

  std::vector<int64_t> _fingers;
};

}  // namespace tidewheel
