#pragma once

#include <string>

#include "engine/controls/button.h"
#include "engine/controls/toggle.h"

namespace tidewheel::widgets {

// Lets a button flip a toggle, while the player could flip that himself.
class ButtonToToggle : public Component {
 private:
  void Started() override;

  Ref<Button> btn;
  Ref<Toggle> tg;

  BOOST_DESCRIBE_CLASS(ButtonToToggle, (Component), (), (), (btn, tg))
};

// Lets the button of its object call a function that belongs to no object. It calls nothing where nobody has
// offered one by these names.
class StaticMethodButtonBind : public Component {
 public:
  // For all that are created from now on.
  static void Offer(std::string classType, std::string methodName, void (*method)());

 private:
  void Created() override;

  std::string classType, MethodName;

  BOOST_DESCRIBE_CLASS(StaticMethodButtonBind, (Component), (), (), (classType, MethodName))
};

}  // namespace tidewheel::widgets
