#pragma once

#include <bitset>
#include <map>
#include <memory>
#include <vector>

#include "engine/controls/touch/finger.h"
#include "engine/draw/display.h"
#include "engine/task/loop.h"

namespace tidewheel {

class Stage;

// Who gets what is typed. Fields that are being edited.
class ITextReceiver {
 public:
  virtual ~ITextReceiver() = default;
  virtual void TextTyped(const std::string& text) = 0;
  // What an input method shows at the caret but has not decided yet; empty when it gives that up.
  virtual void TextEdited(const std::string& text) = 0;
  virtual void KeyPressed(const InputEvent& event) = 0;
  virtual void FocusLost() = 0;
};

// What the player does, on its way to the objects on the stage, which implement the interfaces of pointer.h.
// Everything goes this way, whether it comes from the display, a script or a test. One lives at a time.
class Input {
 public:
  Input(Loop& loop, Stage& stage, Display& display);
  ~Input();
  Input(const Input&) = delete;
  static Input& Get();

  // Acts at once. To be called between frames.
  void Handle(const InputEvent& event);
  // Whether a finger's press would reach what lies there. Not what has just come under a quick second one.
  bool Reaches(Vector2 place, int finger = 0) const;

  // The mouse or the first finger. "Went" means: since the frame before.
  Vector2 Position() const { return _fingers.at(0).Position(); }
  bool IsDown() const { return _fingers.at(0).IsDown(); }
  bool WentDown() const { return _wentDown; }
  bool WentUp() const { return _wentUp; }

  // Those typed into a text field are not among them.
  bool IsHeld(KeyCode key) const { return _held[Index(key)]; }
  bool WentDown(KeyCode key) const { return _keysWentDown[Index(key)]; }
  bool WentUp(KeyCode key) const { return _keysWentUp[Index(key)]; }

  // Typed text goes to a component, until another gets the focus or something outside of its object is
  // pressed. Phones show their keyboard meanwhile.
  void SetFocus(ITextReceiver* receiver);
  ITextReceiver* Focus() const { return _focus.Get(); }

  Display& GetDisplay() { return _display; }

 private:
  static constexpr size_t keys = static_cast<size_t>(KeyCode::Alt) + 1;
  static size_t Index(KeyCode key) { return static_cast<size_t>(key); }

  Finger& FingerOf(const InputEvent& event) {
    return _fingers.try_emplace(event.finger, event.finger).first->second;
  }
  void Press(const InputEvent& event);
  void Lift(const InputEvent& event);
  void TurnWheel(const InputEvent& event);
  void HandleKey(const InputEvent& event);
  void LoseAll();

  Stage& _stage;
  Display& _display;
  std::map<int, Finger> _fingers;
  bool _wentDown = false, _wentUp = false;
  std::bitset<keys> _held, _keysWentDown, _keysWentUp;
  Ref<ITextReceiver> _focus;
  std::vector<std::unique_ptr<Loop::Step>> _steps;
};

}  // namespace tidewheel
