#pragma once

#include <optional>
#include <string>

#include "account/current_user.h"
#include "account/sign_in/account_data_source.h"
#include "net/calls/event_queue_http_client.h"
#include "shell/dialogs/dialog_window.h"
#include "shell/scenes/scene_loader.h"

namespace tidewheel::account {

// The code with which the player can take his account to another device.
struct MigrationData {
  std::string code;             // empty until it is unlocked
  int64_t cost = 0;             // what that takes, in gems
  int64_t effective_time = 24;  // how long a code is good, in hours
  int64_t expired_at = 0;       // when this one ends, on the server's clock; 0: it hasn't begun

  friend bool operator==(const MigrationData&, const MigrationData&) = default;
};
BOOST_DESCRIBE_STRUCT(MigrationData, (), (code, cost, effective_time, expired_at))

// Moves accounts from one device to another. On the old one the player gets a code; on the new one he types
// it. The server does the rest, and the game starts anew with the account.
class UserMigrationManager : public Scoped {
 public:
  UserMigrationManager(net::EventQueueHttpClient& httpClient, net::EventHandleMethodMap& events,
                       CurrentUser& player, AccountDataSource& accounts,
                       shell::DialogWindow::Factory& dialogs, shell::ISceneLoader& scenes);

  // None until the server has told.
  const ReadOnlyProperty<std::optional<MigrationData>>& Data() const { return _data; }
  // Asks the server for it.
  void GetCodeState();
  // Pays for the code. The player has his gems back if that fails.
  Task<> UnlockCodeAsync();

  // Asks whose code this is: the event "render_migration_user" tells.
  void RequestAccountInfo(const std::string& code);
  // Takes that account over, in place of the one on this device.
  void SubmitMigration(const std::string& code);

 private:
  Task<> CompleteAsync();

  net::EventQueueHttpClient& _httpClient;
  CurrentUser& _player;
  AccountDataSource& _accounts;
  shell::DialogWindow::Factory& _dialogs;
  shell::ISceneLoader& _scenes;
  Property<std::optional<MigrationData>> _data;
};

}  // namespace tidewheel::account
