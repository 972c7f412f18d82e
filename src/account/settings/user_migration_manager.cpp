/*
 * Carries out both sides of moving an account: the old device gets and pays for a code, the new
 * one asks about a code and submits it. What comes of the requests arrives as events:
 * sync_migration_code replaces what Data() shows, and migration_completed leads to the restart.
 */
#include "account/settings/user_migration_manager.h"

#include "core/text/localize_manager.h"
#include "net/calls/server_calls.h"

namespace tidewheel::account {

using core::Localized;

UserMigrationManager::UserMigrationManager(net::EventQueueHttpClient& httpClient,
                                           net::EventHandleMethodMap& events, CurrentUser& player,
                                           AccountDataSource& accounts, shell::DialogWindow::Factory& dialogs,
                                           shell::ISceneLoader& scenes)
    : _httpClient(httpClient), _player(player), _accounts(accounts), _dialogs(dialogs), _scenes(scenes) {
  events.Register("sync_migration_code", {*this, [this](const MigrationData& data) { _data.Set(data); }});
  events.Register("migration_completed", {*this, [this] { return CompleteAsync(); }});
}

void UserMigrationManager::GetCodeState() {
  const bool isAsked = !_data.Current();  // later ones come by themselves, as a code runs out
  // With data already there, the request is quiet and doesn't make the player wait.
  net::RunFromServer(_httpClient, {.api = "migration_codes/self_code", .isBusy = isAsked},
                     net::Quietly(!isAsked));
}

Task<> UserMigrationManager::UnlockCodeAsync() {
  // The price is part of the data, so without it there is nothing to pay.
  if (!_data.Current()) co_return;
  // Copied before the wait: a cost of 50 stays 50 here even if an event replaces the data
  // meanwhile.
  Assets price = {{"gem", _data.Current()->cost}};
  // The code itself comes with a sync_migration_code event, as nothing else sets the data.
  co_await _player.PayAsync(price, {.api = "migration_codes/unlock", .httpMethod = "PUT", .isBusy = true});
}

void UserMigrationManager::RequestAccountInfo(const std::string& code) {
  net::RunFromServer(_httpClient, {.api = "migration_codes/render_migration_user",
                                   .parameters = {{"migration_code", code}},
                                   .isBusy = true});
}

void UserMigrationManager::SubmitMigration(const std::string& code) {
  net::RunFromServer(_httpClient, {.api = "migration_codes/active_migrate",
                                   .httpMethod = "PUT",
                                   .parameters = {{"migration_code", code}},
                                   .isBusy = true,
                                   .isSentOnce = true,
                                   .movesMoney = false});
}

Task<> UserMigrationManager::CompleteAsync() {
  // He comes to it as he has come here; a guest's own login would lead elsewhere.
  if (_accounts.SignInType() == UserType::Device) _accounts.SetLastUserTypeDevice();
  co_await _dialogs.CreateOkAsync(Localized("migration_success"), Localized("restart_app"),
                                  Localized("quit"));
  // Only after the dialog has ended, so that the player can read it first.
  _scenes.Reboot();
}

}  // namespace tidewheel::account
