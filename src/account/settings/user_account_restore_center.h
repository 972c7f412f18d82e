#pragma once

#include "account/settings/user_migration_manager.h"
#include "engine/inject/injected.h"
#include "engine/ui/graphics/text.h"
#include "widgets/buttons/copy_button.h"

namespace tidewheel::account {

// Gives the player the code with which he takes his account to another device: he unlocks it, copies it, or
// sends it to himself.
class UserAccountRestoreCenter : public Component {
 private:
  void Created() override;
  void Started() override { _manager->GetCodeState(); }
  void Show(const MigrationData& data);
  void ShowTime(const MigrationData& data);
  void SendEmail();

  Ref<Text> _gameCodeTxt, _unlockTxt, _timeLeftTxt;
  Ref<Button> _unlockBtn, _sendEmailBtn;
  Ref<widgets::CopyButton> _copyBtn;
  Injected<UserMigrationManager> _manager;
  Injected<shell::DialogWindow::Factory> _dialogs;
  Subscription _countdown;

  BOOST_DESCRIBE_CLASS(UserAccountRestoreCenter, (Component), (), (),
                       (_gameCodeTxt, _unlockTxt, _timeLeftTxt, _unlockBtn, _sendEmailBtn, _copyBtn, _manager,
                        _dialogs))
};

}  // namespace tidewheel::account
