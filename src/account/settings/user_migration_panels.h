#pragma once

#include "account/settings/user_migration_manager.h"
#include "engine/controls/button.h"
#include "engine/controls/typing/input_field.h"
#include "engine/inject/injected.h"
#include "engine/ui/graphics/image.h"
#include "engine/ui/graphics/text.h"
#include "shell/resources/game_object_factory.h"

namespace tidewheel::account {

// The account that a code stands for.
struct UserMigrationSubmitData {
  int64_t old_id = 0;
  std::string old_nickname, old_avatar;
  int64_t old_level = 0, old_vip_level = 0;
  int64_t old_coin = 0, old_gem = 0, old_box = 0;
};
BOOST_DESCRIBE_STRUCT(UserMigrationSubmitData, (),
                      (old_id, old_nickname, old_avatar, old_level, old_vip_level, old_coin, old_gem,
                       old_box))

// An account as this choice shows it.
class UserMigrationAccount : public Component {
 public:
  void Render(const UserMigrationSubmitData& account);

 private:
  Ref<Image> _oldAvatar;
  Ref<Text> _oldId, _oldNickName, _oldLevel, _oldCoin, _oldGem, _oldVip, _oldBox;
  Injected<shell::ResManager> _resources;

  BOOST_DESCRIBE_CLASS(UserMigrationAccount, (Component), (), (),
                       (_oldAvatar, _oldId, _oldNickName, _oldLevel, _oldCoin, _oldGem, _oldVip, _oldBox,
                        _resources))
};

// Shows it beside the one on this device, which is given up for it, and lets the player take it over.
class UserMigrationSubmitPanel : public Component {
 public:
  void Render(const UserMigrationSubmitData& account, std::string code);

 private:
  void Created() override;

  Ref<Button> _submitBtn;
  Ref<UserMigrationAccount> _gained, _givenUp;
  Injected<UserMigrationManager> _manager;
  Injected<CurrentUser> _player;
  std::string _code;

  BOOST_DESCRIBE_CLASS(UserMigrationSubmitPanel, (Component), (), (),
                       (_submitBtn, _gained, _givenUp, _manager, _player))
};

// Takes the code from the other device.
class UserMigrationApplyPanel : public Component {
 private:
  void Created() override;

  Ref<InputField> _inputField;
  Ref<Button> _applyBtn;
  Ref<Object> _migrationSubmitPanel;  // the template of what opens when there is such an account
  Injected<UserMigrationManager> _manager;
  Injected<net::EventHandleMethodMap> _events;
  Injected<shell::GameObjectFactory> _objects;
  std::string _code;  // that the server was asked about

  BOOST_DESCRIBE_CLASS(UserMigrationApplyPanel, (Component), (), (),
                       (_inputField, _applyBtn, _migrationSubmitPanel, _manager, _events, _objects))
};

}  // namespace tidewheel::account
