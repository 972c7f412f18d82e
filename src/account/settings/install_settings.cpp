/*
 * Makes the settings known to the game in two steps: InstallSettings binds the services in the
 * container, and AddSettingsTypes registers the components that scenes refer to. The components
 * reach services such as AccountBindingManager through their Injected members, so those have to be
 * bound as well.
 */
#include "account/settings/install_settings.h"

#include "account/settings/account_binding_entrance.h"
#include "account/settings/account_binding_window.h"
#include "account/settings/invite_reward_window.h"
#include "account/settings/language_setting.h"
#include "account/settings/service_menu_window.h"
#include "account/settings/settings_window.h"
#include "account/settings/terms_privacy_window.h"
#include "account/settings/user_account_restore_center.h"
#include "account/settings/user_migration_panels.h"
#include "engine/object/scene_reader.h"

namespace tidewheel::account {

void InstallSettings(Container& game) {
  game.Bind<BroadcastSettings>();
  game.Bind<ServiceMenu>().AtStart();
  game.Bind<UserMigrationManager>().AtStart();
  game.Bind<AccountBindingManager>();
}

void AddSettingsTypes(Types& types) {
  // A new component of this folder has to join this list before a scene can name it. Services
  // don't belong here but in the bindings above.
  types.Add<AccountBindingEntrance, AccountBindingEntranceStyle2, AccountBindingWindow,
            BankAndBindingEntrance, InputEmailWindow, InviteRewardWindow, LanguageSettingView,
            LanguageSettingWindow, ServiceMenuWindow, SettingsWindow, TermsPrivacyWindow,
            TermsPrivacyWindowEntrance, UserAccountRestoreCenter, UserMigrationAccount,
            UserMigrationApplyPanel, UserMigrationSubmitPanel>();
}

}  // namespace tidewheel::account
