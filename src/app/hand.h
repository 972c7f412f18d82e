#pragma once

#include <string>

#include "engine/controls/touch/input.h"
#include "engine/ui/stage.h"

namespace tidewheel::app {

// A player's hand that is told what to do. It touches what can be seen, where it is seen, and all goes the
// way of a real finger. Each operation ends a frame after its last touch, or fails before the first one when
// that would not reach the object. What would be taken for a second tap on what was there before waits until
// it is none.
class Hand : public Scoped {
 public:
  Hand(Stage& stage, Input& input) : _stage(stage), _input(input) {}

  Task<> TapAsync(Ref<Object> object, double holdSeconds);
  // To a place on the screen, in pixels from its lower left corner; from the object's middle, unless
  // another place is given. It stays there for a while before it lets go.
  Task<> DragAsync(Ref<Object> object, Vector2 to, std::optional<Vector2> start = {}, double holdSeconds = 0);
  // Behind what a field has already; a number is written anew. A line end is the Enter key.
  Task<> TypeAsync(Ref<Object> field, std::string text);

  // The box around an object on the screen.
  Rect Shown(const Object& object) { return _stage.ViewOf(object).ToScreen(object); }

 private:
  Vector2 PlaceOf(const Object& object);
  Task<Vector2> ReachAsync(Ref<Object> object);
  Task<> PressAsync(Vector2 place, double seconds);
  void Touch(InputEvent::Type type, Vector2 place) { _input.Handle({.type = type, .position = place}); }
  void Press(KeyCode key);

  Stage& _stage;
  Input& _input;
};

}  // namespace tidewheel::app
