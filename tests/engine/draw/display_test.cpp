/*
 * Feeds SDL events into a windowless display and checks what PollInput makes of them, besides
 * resizing, the clipboard and the error for a missing desktop. The fixture empties the queue
 * before a test starts, and After pushes one event and drains again, so that an older event isn't
 * taken for the answer.
 */
#include "engine/draw/display.h"

#include <SDL.h>
#include <gmock/gmock.h>

#include <cstring>

namespace tidewheel {
namespace {

using Type = InputEvent::Type;

class Displays : public testing::Test {
 protected:
  Displays() { Drain(); }

  std::vector<InputEvent> Drain() {
    std::vector<InputEvent> events;
    while (auto event = display.PollInput()) events.push_back(*event);
    return events;
  }
  InputEvent After(SDL_Event event) {
    SDL_PushEvent(&event);
    auto events = Drain();
    // If none or several come out, the caller gets an event whose text says so.
    return events.size() == 1 ? events[0] : InputEvent{.text = "one event was expected"};
  }

  Display display{{.width = 200, .height = 100, .window = false}};
};

SDL_Event Button(Uint32 type, int x, int y) {
  return {.button = {.type = type, .button = SDL_BUTTON_LEFT, .x = x, .y = y}};
}
SDL_Event Finger(Uint32 type, SDL_FingerID finger, float x, float y) {
  return {.tfinger = {.type = type, .fingerId = finger, .x = x, .y = y}};
}

TEST_F(Displays, MouseAndFingersAreTheSamePointers) {
  // The rows share one display and must keep their order: finger 70 takes number 0 and 71 number
  // 1, and once 70 is lifted, 72 gets the free 0. On a height of 100, mouse row 99 becomes y =
  // 0.5, the centre of the lowest pixel, while a finger at 0.25 becomes (1 - 0.25) * 100 = 75.
  struct {
    SDL_Event event;
    Type type;
    int finger;
    Vector2 position;
  } cases[] = {
      {{.motion = {.type = SDL_MOUSEMOTION, .x = 0, .y = 99}}, Type::PointerMove, 0, {0.5f, 0.5f}},
      {Button(SDL_MOUSEBUTTONDOWN, 10, 0), Type::PointerDown, 0, {10.5f, 99.5f}},
      {Button(SDL_MOUSEBUTTONUP, 10, 0), Type::PointerUp, 0, {10.5f, 99.5f}},
      {Finger(SDL_FINGERDOWN, 70, 0.5f, 0.25f), Type::PointerDown, 0, {100, 75}},
      {Finger(SDL_FINGERDOWN, 71, 0, 1), Type::PointerDown, 1, {0, 0}},
      {Finger(SDL_FINGERUP, 70, 0.5f, 0.25f), Type::PointerUp, 0, {100, 75}},
      {Finger(SDL_FINGERMOTION, 71, 0.1f, 1), Type::PointerMove, 1, {20, 0}},
      {Finger(SDL_FINGERDOWN, 72, 0, 0), Type::PointerDown, 0, {0, 100}},
  };
  for (auto& c : cases) {
    InputEvent event = After(c.event);
    EXPECT_EQ(event.type, c.type) << &c - cases;
    EXPECT_EQ(event.finger, c.finger) << &c - cases;
    EXPECT_NEAR((event.position - c.position).Length(), 0, 0.001f) << &c - cases;
  }
}

TEST_F(Displays, KeysAndText) {
  auto key = [](SDL_Keycode code, Uint16 modifiers = 0) {
    return SDL_Event{.key = {.type = SDL_KEYDOWN, .keysym = {.sym = code, .mod = modifiers}}};
  };
  EXPECT_EQ(After(key(SDLK_a)).key, KeyCode::A);
  EXPECT_EQ(After(key(SDLK_z)).key, KeyCode::Z);
  EXPECT_EQ(After(key(SDLK_9)).key, KeyCode::Digit9);
  EXPECT_EQ(After(key(SDLK_F9)).key, KeyCode::F9);
  EXPECT_EQ(After(key(SDLK_KP_ENTER)).key, KeyCode::Enter);
  EXPECT_TRUE(After(key(SDLK_v, KMOD_LCTRL)).control);

  SDL_Event typed{.text = {.type = SDL_TEXTINPUT}};
  std::strcpy(typed.text.text, "幸運");
  EXPECT_EQ(After(typed).text, "幸運");
  // The receiver of an SDL_TEXTEDITING_EXT event owns its text and frees it with SDL_free, so a
  // string literal won't do here.
  SDL_Event edited{.editExt = {.type = SDL_TEXTEDITING_EXT, .text = SDL_strdup("xing yun")}};
  EXPECT_EQ(After(edited).text, "xing yun");
}

TEST_F(Displays, TakesAnotherShape) {
  display.Resize(100, 200);
  EXPECT_EQ(display.Width(), 100);
  EXPECT_EQ(display.Height(), 200);
  EXPECT_THAT(Drain(), testing::Contains(testing::Field(&InputEvent::type, Type::Resized)));
  EXPECT_THROW(display.Resize(1'000'000, 10), std::runtime_error);
  // The refused size must leave the display as it was, still 100 wide and readable.
  EXPECT_EQ(display.Read().width, 100);
}

TEST_F(Displays, Clipboard) {
  display.SetClipboard("恭喜 🎉");
  EXPECT_EQ(display.GetClipboard(), "恭喜 🎉");
}

// Passes just where no desktop can be reached; on a machine with one, the window opens and the
// test fails.
TEST_F(Displays, AWindowNeedsADesktop) {
  try {
    Display window({.window = true});
    ADD_FAILURE() << "a window without a desktop";
  } catch (const std::runtime_error& error) {
    EXPECT_THAT(error.what(), testing::HasSubstr("no display"));
  }
}

}  // namespace
}  // namespace tidewheel
