/*
 * Opens an SDL window with an OpenGL ES 3 context and carries sizes, input, clipboard text and
 * finished frames between SDL and the game. Video starts before the window opens, because hints
 * and context attributes only count for what is created after them. The context is made once and
 * outlives its window: an off-screen resize opens a new window and moves the context over.
 */
#include "engine/draw/display.h"

#include <GLES3/gl3.h>
#include <SDL.h>
#include <fmt/core.h>

#include <algorithm>
#include <stdexcept>
#include <string_view>

namespace tidewheel {
namespace {

[[noreturn]] void FailDisplay(std::string_view what) {
  throw std::runtime_error(fmt::format("{}: {}", what, SDL_GetError()));
}

// The video system and the graphics driver stay loaded until the process ends: to unload them would make
// every restart of the game slower by their start.
void StartVideo(bool offScreen) {
  // The override priority also beats a driver named in the environment.
  if (offScreen) SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, "offscreen", SDL_HINT_OVERRIDE);
  // Without these two, SDL would report one touch as a mouse press too, and a mouse press as a
  // touch.
  SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
  SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
  SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1");
  SDL_SetHint(SDL_HINT_IME_SHOW_UI, "1");
  if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) FailDisplay("no display can be opened");

  std::string_view driver = SDL_GetCurrentVideoDriver();
  // A window was asked for, but this driver shows nothing, so the start fails instead of running
  // unseen.
  if (!offScreen && (driver == "offscreen" || driver == "dummy")) {
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
    throw std::runtime_error(
        "there is no display to open a window on (neither DISPLAY nor WAYLAND_DISPLAY leads to one)");
  }

  SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
  SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 24);
  // The painter counts open masks in these 8 bits.
  SDL_GL_SetAttribute(SDL_GL_STENCIL_SIZE, 8);
  if (SDL_GL_LoadLibrary(nullptr) != 0) FailDisplay("no OpenGL ES driver can be loaded");
}

// Shrinks a size to the desktop's usable area in the same shape, and never enlarges it. With 1024
// × 768 usable, 728 remain under the title bar, so 1280 × 720 is scaled by 0.8 to 1024 × 576. If
// SDL can't tell the area, the size stays.
void FitDesktop(int& width, int& height) {
  constexpr int titleBar = 40;
  SDL_Rect desktop;
  if (SDL_GetDisplayUsableBounds(0, &desktop) != 0) return;
  desktop.h -= titleBar;
  double scale =
      std::min({1.0, static_cast<double>(desktop.w) / width, static_cast<double>(desktop.h) / height});
  width = std::max(1, static_cast<int>(width * scale));
  height = std::max(1, static_cast<int>(height * scale));
}

}  // namespace

Display::Display(const Options& options) : _title(options.title), _offScreen(!options.window) {
  StartVideo(_offScreen);
  OpenWindow(options.width, options.height);
  SDL_StopTextInput();
}

Display::~Display() {
  SDL_GL_DeleteContext(_context);
  SDL_DestroyWindow(_window);
}

void Display::OpenWindow(int width, int height) {
  if (!_offScreen) FitDesktop(width, height);
  Uint32 flags = SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI;
  SDL_Window* window =
      SDL_CreateWindow(_title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height, flags);
  if (!window) FailDisplay(fmt::format("no screen of {} × {} can be opened", width, height));
  if (!_context) _context = SDL_GL_CreateContext(window);
  // The context moves to the new window before the old one is destroyed, so what was loaded into
  // it stays usable. On failure `_window` is still the old one.
  if (!_context || SDL_GL_MakeCurrent(window, _context) != 0) {
    SDL_DestroyWindow(window);
    FailDisplay("OpenGL ES 3 does not start");
  }
  if (_window) SDL_DestroyWindow(_window);
  _window = window;
  SDL_GL_SetSwapInterval(_offScreen ? 0 : 1);
}

int Display::Width() const {
  int width;
  SDL_GL_GetDrawableSize(_window, &width, nullptr);
  return width;
}

int Display::Height() const {
  int height;
  SDL_GL_GetDrawableSize(_window, nullptr, &height);
  return height;
}

void Display::Resize(int width, int height) {
  if (_offScreen) {
    // An off-screen surface can't change its size.
    OpenWindow(width, height);
    // The new window replaces the old one without being resized itself, so the event that tells of
    // a new size is sent by hand.
    SDL_Event resized{.window = {.type = SDL_WINDOWEVENT, .event = SDL_WINDOWEVENT_SIZE_CHANGED}};
    SDL_PushEvent(&resized);
    return;
  }
  FitDesktop(width, height);
  SDL_SetWindowSize(_window, width, height);
}

void Display::SetFullscreen(bool fullscreen) {
  if (!_offScreen) SDL_SetWindowFullscreen(_window, fullscreen ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
}

void Display::Present() {
  SDL_GL_SwapWindow(_window);
  if (_offScreen) glFinish();  // where a desktop would wait for the screen
}

Pixels Display::Read() const {
  Pixels frame{Width(), Height(), {}};
  size_t row = static_cast<size_t>(frame.width) * 4;
  frame.rgba.resize(row * frame.height);
  glBindFramebuffer(GL_FRAMEBUFFER, 0);
  glReadPixels(0, 0, frame.width, frame.height, GL_RGBA, GL_UNSIGNED_BYTE, frame.rgba.data());
  // OpenGL gives the lowest row first, so rows swap places from the outside in. Of 5 rows, 0 and 4
  // swap, then 1 and 3, and row 2 stays.
  for (int y = 0; y < frame.height / 2; y++) {
    auto top = frame.rgba.begin() + static_cast<ptrdiff_t>(row * y);
    std::swap_ranges(top, top + static_cast<ptrdiff_t>(row),
                     frame.rgba.end() - static_cast<ptrdiff_t>(row * (y + 1)));
  }
  // Blending can leave any alpha in the frame; the picture is to be opaque.
  for (size_t i = 3; i < frame.rgba.size(); i += 4) frame.rgba[i] = 255;
  return frame;
}

std::optional<InputEvent> Display::PollInput() {
  SDL_Event event;
  // Events that translate to nothing are skipped, so an empty result means that the queue is
  // empty.
  while (SDL_PollEvent(&event)) {
    if (auto input = _input.Translate(event, _window)) return input;
  }
  return std::nullopt;
}

void Display::StartTextInput(Rect field) {
  int width, height;
  SDL_GetWindowSize(_window, &width, &height);
  // The field is in pixels from the lower left, SDL wants window units from the upper left. In a
  // window 360 high with twice as many pixels, a field at y 100 that is 40 high gets its top at
  // 360 - 70 = 290.
  float scale = static_cast<float>(width) / static_cast<float>(Width());
  SDL_Rect area{static_cast<int>(field.x * scale),
                height - static_cast<int>((field.y + field.height) * scale),
                static_cast<int>(field.width * scale), static_cast<int>(field.height * scale)};
  SDL_SetTextInputRect(&area);
  SDL_StartTextInput();
}

void Display::StopTextInput() { SDL_StopTextInput(); }

std::string Display::GetClipboard() const {
  char* text = SDL_GetClipboardText();
  std::string copy = text ? text : "";
  SDL_free(text);
  return copy;
}

void Display::SetClipboard(const std::string& text) { SDL_SetClipboardText(text.c_str()); }

}  // namespace tidewheel
