#pragma once

#include "account/settings/account_binding_manager.h"
#include "engine/controls/button.h"
#include "engine/controls/toggle.h"
#include "engine/controls/typing/input_field.h"
#include "engine/inject/injected.h"

namespace tidewheel::account {

// Offers the accounts that this build and this phone know. The latest choice counts, however long the one
// before takes to answer.
class AccountBindingWindow : public Component {
 public:
  static constexpr const char* prefab = "account/settings/account_binding";

 private:
  void Created() override;

  Ref<Button> itemFb, itemWeChat, itemApple, itemEmail;  // the last opens the window below
  Injected<AccountBindingManager> _manager;
  Injected<LoginSettings> _settings;
  Injected<shell::SignWithAppleBridge> _apple;
  Task<> _binding;

  BOOST_DESCRIBE_CLASS(AccountBindingWindow, (Component), (), (),
                       (itemFb, itemWeChat, itemApple, itemEmail, _manager, _settings, _apple))
};

// Asks for address and password.
class InputEmailWindow : public Component {
 private:
  void Created() override;

  Ref<Button> bind;
  Ref<InputField> inputEmail, inputPassword;
  Ref<Toggle> showPassword;
  Injected<AccountBindingManager> _manager;

  BOOST_DESCRIBE_CLASS(InputEmailWindow, (Component), (), (),
                       (bind, inputEmail, inputPassword, showPassword, _manager))
};

}  // namespace tidewheel::account
