#pragma once

#include "account/people/user_profile_window_factory.h"
#include "engine/controls/button.h"
#include "engine/controls/typing/input_field.h"
#include "engine/inject/injected.h"

namespace tidewheel::account {

// Opens the profile of whoever has the id that the player types.
class UserFinderView : public Component {
 private:
  void Created() override;
  void Find();

  Ref<InputField> _input;
  Ref<Button> _button;
  Injected<UserProfileWindowFactory> _profiles;

  BOOST_DESCRIBE_CLASS(UserFinderView, (Component), (), (), (_input, _button, _profiles))
};

}  // namespace tidewheel::account
