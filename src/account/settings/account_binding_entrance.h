#pragma once

#include <vector>

#include "account/settings/account_binding_manager.h"
#include "engine/animate/animator.h"
#include "engine/controls/button.h"
#include "engine/inject/injected.h"
#include "engine/ui/graphics/image.h"
#include "engine/ui/graphics/text.h"

namespace tidewheel::account {

// Says which account the player's game hangs on. Its button binds it to one, or logs out of that.
class AccountBindingEntrance : public Component {
 private:
  void Created() override;

  Ref<Button> button;
  Ref<Text> btnTitle, txtCurrent;
  std::vector<Sprite> BindingTypeIcons;  // of e-mail, Facebook, WeChat and Apple
  Ref<Image> imgCurrentLogo;
  Ref<Object> currentAccountPanel;
  Injected<AccountBindingManager> _manager;
  Injected<CurrentUserInfo> _player;

  BOOST_DESCRIBE_CLASS(AccountBindingEntrance, (Component), (), (),
                       (button, btnTitle, txtCurrent, BindingTypeIcons, imgCurrentLogo, currentAccountPanel,
                        _manager, _player))
};

// The way to binding in the lobby, hidden from players who have bound their game already. Where it or the
// next stands, the server may remind the others.
class AccountBindingEntranceStyle2 : public Component {
 private:
  void Created() override;

  Ref<Button> entrance;
  Injected<AccountBindingManager> _manager;
  Injected<CurrentUserInfo> _player;

  BOOST_DESCRIBE_CLASS(AccountBindingEntranceStyle2, (Component), (), (), (entrance, _manager, _player))
};

// Turns between the way to the bank and the one to binding; for players who are bound it stays at the first.
class BankAndBindingEntrance : public Component {
 private:
  void Created() override;

  Ref<Object> rootTransform;
  Ref<Animator> _animator;
  Injected<AccountBindingManager> _manager;
  Injected<CurrentUserInfo> _player;

  BOOST_DESCRIBE_CLASS(BankAndBindingEntrance, (Component), (), (),
                       (rootTransform, _animator, _manager, _player))
};

}  // namespace tidewheel::account
