#pragma once

#include <string>
#include <vector>

#include "engine/controls/input_field.h"
#include "engine/object/object.h"
#include "engine/tween/tween.h"
#include "engine/ui/text.h"

namespace tidewheel {

class Types;

namespace demo {

// Lets its picture drift over the screen, and turns it back at the edges.
class Drifter : public Component {
 private:
  void Started() override;
  void Update() override;

  float speed = 60;  // units a second
  Vector2 _velocity;

  BOOST_DESCRIBE_CLASS(Drifter, (Component), (), (), (speed))
};

// Copies its child as many times as it says, each with another picture.
class Flock : public Component {
 private:
  void Started() override;  // its box has its size by then

  Ref<Object> original;
  int count = 1;
  std::vector<std::string> emoji;

  BOOST_DESCRIBE_CLASS(Flock, (Component), (), (), (original, count, emoji))
};

// A window that greets whoever signs in it.
class GuestBook : public Component {
 public:
  void Open();
  void Close();
  void Greet();

 private:
  Ref<InputField> name;
  Ref<Text> greeting;
  Tween _move;

  BOOST_DESCRIBE_CLASS(GuestBook, (Component), (Open, Close, Greet), (), (name, greeting))
};

}  // namespace demo

namespace app {

void AddDemoTypes(Types& types);

}
}  // namespace tidewheel
