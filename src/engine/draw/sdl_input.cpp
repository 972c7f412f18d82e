/*
 * Turns SDL's events into InputEvents, or into nothing where there is no counterpart. Translate
 * picks by the event's type and leaves keys, window changes and pointers to helpers. The left
 * mouse button and touches become the same pointer events, told apart by their index in _fingers.
 * That list is all that is kept between calls, so events must be translated in the order in which
 * they came. Positions are in pixels from the lower left corner.
 */
#include "engine/draw/sdl_input.h"

#include <SDL.h>

#include <algorithm>

namespace tidewheel {
namespace {

using Type = InputEvent::Type;

// These stand in _fingers among SDL's finger ids: a free place, and the held left button. Neither
// may equal the id of a real finger.
constexpr int64_t nobody = -1, mouse = -2;

struct WindowSize {
  int width = 0, height = 0;
};

WindowSize PixelsOf(SDL_Window* window) {
  WindowSize size;
  SDL_GL_GetDrawableSize(window, &size.width, &size.height);
  return size;
}

// The middle of what the mouse is on. It counts in the desktop's units, from the top; pixels can be smaller.
Vector2 MousePosition(SDL_Window* window, int x, int y) {
  WindowSize pixels = PixelsOf(window), units;
  SDL_GetWindowSize(window, &units.width, &units.height);
  // With 800 units over 1600 × 1200 pixels the scale is 2, and (0, 0) becomes (1, 1199), half a
  // unit in from the upper left corner. The widths give the scale for both axes.
  float scale = static_cast<float>(pixels.width) / static_cast<float>(std::max(units.width, 1));
  return {(static_cast<float>(x) + 0.5f) * scale,
          static_cast<float>(pixels.height) - (static_cast<float>(y) + 0.5f) * scale};
}

// SDL gives touches as fractions of the window from the upper left corner, so only y is turned
// over: in 1000 × 500 pixels, (0.25, 0.2) becomes (250, 400).
Vector2 TouchPosition(SDL_Window* window, float x, float y) {
  WindowSize pixels = PixelsOf(window);
  return {x * static_cast<float>(pixels.width), (1 - y) * static_cast<float>(pixels.height)};
}

// Letters, digits and function keys keep their distance from the first of their kind, so KeyCode
// must list them in SDL's order without gaps: SDLK_c gives A + 2.
KeyCode KeyOf(SDL_Keycode code) {
  auto in = [&](SDL_Keycode first, SDL_Keycode last) { return code >= first && code <= last; };
  auto from = [&](KeyCode first, SDL_Keycode base) {
    return static_cast<KeyCode>(static_cast<int>(first) + code - base);
  };
  if (in(SDLK_a, SDLK_z)) return from(KeyCode::A, SDLK_a);
  if (in(SDLK_0, SDLK_9)) return from(KeyCode::Digit0, SDLK_0);
  if (in(SDLK_F1, SDLK_F12)) return from(KeyCode::F1, SDLK_F1);
  switch (code) {
    case SDLK_LEFT:
      return KeyCode::Left;
    case SDLK_RIGHT:
      return KeyCode::Right;
    case SDLK_UP:
      return KeyCode::Up;
    case SDLK_DOWN:
      return KeyCode::Down;
    case SDLK_HOME:
      return KeyCode::Home;
    case SDLK_END:
      return KeyCode::End;
    case SDLK_PAGEUP:
      return KeyCode::PageUp;
    case SDLK_PAGEDOWN:
      return KeyCode::PageDown;
    case SDLK_LEFTBRACKET:
      return KeyCode::LeftBracket;
    case SDLK_RIGHTBRACKET:
      return KeyCode::RightBracket;
    case SDLK_EQUALS:
      return KeyCode::Equals;
    case SDLK_RETURN:
    case SDLK_KP_ENTER:
      return KeyCode::Enter;
    case SDLK_ESCAPE:
      return KeyCode::Escape;
    case SDLK_AC_BACK:
      return KeyCode::Back;
    case SDLK_SPACE:
      return KeyCode::Space;
    case SDLK_TAB:
      return KeyCode::Tab;
    case SDLK_BACKSPACE:
      return KeyCode::Backspace;
    case SDLK_DELETE:
      return KeyCode::Delete;
    case SDLK_LSHIFT:
    case SDLK_RSHIFT:
      return KeyCode::Shift;
    case SDLK_LCTRL:
    case SDLK_RCTRL:
      return KeyCode::Control;
    case SDLK_LALT:
    case SDLK_RALT:
      return KeyCode::Alt;
    default:
      return KeyCode::None;
  }
}

// A key without a KeyCode gives no event. The Command or Windows key (KMOD_GUI) counts as control
// too.
std::optional<InputEvent> KeyEvent(const SDL_KeyboardEvent& event) {
  KeyCode key = KeyOf(event.keysym.sym);
  if (key == KeyCode::None) return std::nullopt;
  return InputEvent{.type = event.type == SDL_KEYDOWN ? Type::KeyDown : Type::KeyUp,
                    .key = key,
                    .repeated = event.repeat != 0,
                    .shift = (event.keysym.mod & KMOD_SHIFT) != 0,
                    .control = (event.keysym.mod & (KMOD_CTRL | KMOD_GUI)) != 0};
}

std::optional<InputEvent> WindowEvent(const SDL_WindowEvent& event) {
  switch (event.event) {
    case SDL_WINDOWEVENT_FOCUS_GAINED:
      return InputEvent{.type = Type::FocusGained};
    case SDL_WINDOWEVENT_FOCUS_LOST:
      return InputEvent{.type = Type::FocusLost};
    case SDL_WINDOWEVENT_MINIMIZED:
      return InputEvent{.type = Type::Paused};
    case SDL_WINDOWEVENT_RESTORED:
      return InputEvent{.type = Type::Resumed};
    // SDL sends this for changes that the program makes itself as well; SDL_WINDOWEVENT_RESIZED
    // would leave those out.
    case SDL_WINDOWEVENT_SIZE_CHANGED:
      return InputEvent{.type = Type::Resized};
    default:
      return std::nullopt;
  }
}

}  // namespace

// Gives the pointer's place or else the first free one, and lengthens the list only when none is
// free. It doesn't claim the place; Pointer does that.
int SdlInput::NumberOf(int64_t finger) {
  auto place = std::find(_fingers.begin(), _fingers.end(), finger);
  if (place == _fingers.end()) {
    place = std::find(_fingers.begin(), _fingers.end(), nobody);
    if (place == _fingers.end()) place = _fingers.insert(place, nobody);
  }
  return static_cast<int>(place - _fingers.begin());
}

// The number is looked up before the list changes, so a release reports the same one as its press.
// If 7 and 9 are down as 0 and 1, lifting 7 frees 0 for the next finger, while 9 stays 1. A move
// claims nothing: a mouse without its button down reports the lowest free number.
std::optional<InputEvent> SdlInput::Pointer(Type type, int64_t finger, Vector2 position) {
  int number = NumberOf(finger);
  if (type == Type::PointerDown) _fingers[number] = finger;
  if (type == Type::PointerUp) _fingers[number] = nobody;
  return InputEvent{.type = type, .position = position, .finger = number};
}

std::optional<InputEvent> SdlInput::Translate(const SDL_Event& event, SDL_Window* window) {
  switch (event.type) {
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
      // Other buttons are dropped, so they can't release the pointer that the left one holds.
      if (event.button.button != SDL_BUTTON_LEFT) return std::nullopt;
      return Pointer(event.type == SDL_MOUSEBUTTONDOWN ? Type::PointerDown : Type::PointerUp, mouse,
                     MousePosition(window, event.button.x, event.button.y));
    case SDL_MOUSEMOTION:
      return Pointer(Type::PointerMove, mouse, MousePosition(window, event.motion.x, event.motion.y));
    case SDL_FINGERDOWN:
    case SDL_FINGERUP:
    case SDL_FINGERMOTION:
      return Pointer(event.type == SDL_FINGERDOWN ? Type::PointerDown
                     : event.type == SDL_FINGERUP ? Type::PointerUp
                                                  : Type::PointerMove,
                     event.tfinger.fingerId, TouchPosition(window, event.tfinger.x, event.tfinger.y));
    case SDL_MOUSEWHEEL:
      return InputEvent{.type = Type::Wheel,
                        .position = MousePosition(window, event.wheel.mouseX, event.wheel.mouseY),
                        .wheel = {event.wheel.preciseX, event.wheel.preciseY}};
    case SDL_KEYDOWN:
    case SDL_KEYUP:
      return KeyEvent(event.key);
    case SDL_TEXTINPUT:
      return InputEvent{.type = Type::TextTyped, .text = event.text.text};
    case SDL_TEXTEDITING:
      return InputEvent{.type = Type::TextEdited, .text = event.edit.text};
    // SDL leaves it to the receiver to free this text, so such an event may be translated only
    // once.
    case SDL_TEXTEDITING_EXT: {
      InputEvent edited{.type = Type::TextEdited, .text = event.editExt.text};
      SDL_free(event.editExt.text);
      return edited;
    }
    case SDL_WINDOWEVENT:
      return WindowEvent(event.window);
    case SDL_QUIT:
      return InputEvent{.type = Type::CloseAsked};
    default:
      return std::nullopt;
  }
}

}  // namespace tidewheel
