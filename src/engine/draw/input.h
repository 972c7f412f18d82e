#pragma once

#include <string>

#include "engine/base/math.h"

namespace tidewheel {

// clang-format off
enum class KeyCode {
  None,
  A, B, C, D, E, F, G, H, I, J, K, L, M, N, O, P, Q, R, S, T, U, V, W, X, Y, Z,
  Digit0, Digit1, Digit2, Digit3, Digit4, Digit5, Digit6, Digit7, Digit8, Digit9,
  F1, F2, F3, F4, F5, F6, F7, F8, F9, F10, F11, F12,
  Left, Right, Up, Down, Home, End, PageUp, PageDown,
  LeftBracket, RightBracket, Equals,
  Enter, Escape, Back, Space, Tab, Backspace, Delete, Shift, Control, Alt,
};
// clang-format on

// One thing that the player did to the window. Which members count depends on the type.
struct InputEvent {
  enum class Type {
    PointerDown,  // position, finger
    PointerMove,
    PointerUp,
    Wheel,    // position, wheel
    KeyDown,  // key, repeated, shift, control
    KeyUp,
    TextTyped,   // text
    TextEdited,  // text: what an input method shows but has not decided yet
    FocusGained,
    FocusLost,
    Paused,  // the window was put away
    Resumed,
    Resized,
    CloseAsked,
  };

  Type type = Type::PointerMove;
  Vector2 position;  // in pixels from the lower left corner of the screen
  int finger = 0;    // the first one down is 0, a mouse as well; it moves without being down, too
  Vector2 wheel;     // in notches, up and right are positive
  KeyCode key = KeyCode::None;
  bool repeated = false;  // the key is held down
  bool shift = false, control = false;
  std::string text;
};

}  // namespace tidewheel
