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

// Lets the button of its object call a function that belongs to no object, if the source file lists one by
// these names.
class StaticMethodButtonBind : public Component {
 private:
  void Created() override;

  std::string classType, MethodName;

  BOOST_DESCRIBE_CLASS(StaticMethodButtonBind, (Component), (), (), (classType, MethodName))
};

}  // namespace tidewheel::widgets
