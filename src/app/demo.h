#pragma once

#include <string>
#include <vector>

#include "engine/controls/typing/input_field.h"
#include "engine/lists/list_view.h"
#include "engine/tween/tween.h"
#include "engine/ui/graphics/alpha_group.h"
#include "engine/ui/graphics/text.h"

namespace tidewheel {

class Types;

namespace demo {

// Lets its picture drift over its parent, and turns it back at the edges.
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

class Guest : public Text {
 public:
  void SetData(const std::string& name) { SetText(name); }

 private:
  BOOST_DESCRIBE_CLASS(Guest, (Text), (), (), ())
};

class GuestList : public ListView<Guest> {
  BOOST_DESCRIBE_CLASS(GuestList, (ListView), (), (), ())
};

// A window that greets whoever signs in it, and keeps the names.
class GuestBook : public Component {
 public:
  void Open() { Show(true); }
  void Close() { Show(false); }
  void Sign();

 private:
  void Created() override;
  void Show(bool open);

  Ref<InputField> name;
  Ref<Text> greeting;
  Ref<GuestList> list;
  std::vector<std::string> guests;  // who has been there before
  ObservableList<std::string> _guests;
  Tween _move;

  BOOST_DESCRIBE_CLASS(GuestBook, (Component), (Open, Close, Sign), (), (name, greeting, list, guests))
};

}  // namespace demo

namespace app {

void AddDemoTypes(Types& types);

}
}  // namespace tidewheel
