#pragma once

#include <optional>
#include <string>

#include "engine/base/pixels.h"
#include "engine/draw/frame.h"
#include "engine/draw/sdl_input.h"

namespace tidewheel {

// The screen of the game: a window on the desktop, or a picture that nobody sees. Textures and the renderer
// need one that lives; there is only one at a time.
class Display {
 public:
  struct Options {
    std::string title = "Tidewheel";
    int width = frameLong, height = frameShort;
    bool window = true;  // else off-screen, which works on every machine
  };

  // Throws std::runtime_error, which says what is missing, when there is no desktop for the window.
  explicit Display(const Options& options);
  Display(const Display&) = delete;
  Display& operator=(const Display&) = delete;
  ~Display();

  // The real size in pixels.
  int Width() const;
  int Height() const;

  // Takes another size or shape. A window that would not fit the desktop becomes smaller, in the same shape.
  void Resize(int width, int height);
  void SetFullscreen(bool fullscreen);

  // Shows what was drawn. Read gives the frame as drawn so far, so it comes before.
  void Present();
  Pixels Read() const;

  // The next thing that the player did, none when there is no more.
  std::optional<InputEvent> PollInput();

  // Until it is stopped, keys also arrive as typed text. Phones show their keyboard, input methods their
  // choices beside the field, which lies at `field` on the screen.
  void StartTextInput(Rect field);
  void StopTextInput();

  std::string GetClipboard() const;
  void SetClipboard(const std::string& text);

 private:
  void OpenWindow(int width, int height);

  std::string _title;
  bool _offScreen;
  SDL_Window* _window = nullptr;
  void* _context = nullptr;
  SdlInput _input;
};

}  // namespace tidewheel
