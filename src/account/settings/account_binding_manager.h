#pragma once

#include <functional>
#include <string>

#include "account/current_user_info.h"
#include "account/sign_in/account_data_source.h"
#include "engine/inject/container.h"
#include "shell/bridges/social_sign_in.h"
#include "shell/dialogs/dialog_window.h"
#include "shell/resources/game_object_factory.h"
#include "shell/scenes/scene_loader.h"

namespace tidewheel::account {

// Binds the player's game to an account of another service, or to his e-mail address, and lets him log out
// again. The server isn't asked: what the new account takes is kept, once the player has agreed to start
// anew, and the next login uses it. Whatever goes wrong he is told.
class AccountBindingManager : public Scoped, public IInitializable {
 public:
  AccountBindingManager(AccountDataSource& accounts, const LoginSettings& settings,
                        shell::IFacebookSdk& facebook, shell::WechatBridge& wechat,
                        shell::SignWithAppleBridge& apple, shell::DialogWindow::Factory& dialogs,
                        shell::ISceneLoader& scenes, net::EventHandleMethodMap& events,
                        CurrentUserInfo& player, shell::GameObjectFactory& objects)
      : _accounts(accounts),
        _settings(settings),
        _facebook(facebook),
        _wechat(wechat),
        _apple(apple),
        _dialogs(dialogs),
        _scenes(scenes),
        _events(events),
        _player(player),
        _objects(objects) {}

  void Initialize() override;

  // As long as this entrance is there, the window also opens when the server reminds a player whose game
  // hangs on his device, unless he is about to bind it.
  void RemindWhile(const Scoped& entrance);

  // Lets the player choose an account.
  void OpenWindow();

  // Each ends when the player has decided.
  Task<> BindFb();
  Task<> BindWeChat();
  Task<> BindApple();
  Task<> BindEmail(std::string address, std::string password);
  Task<> Logout();

 private:
  Task<> RebootAsync(std::function<void()> store);
  void Tell(const char* title, const std::string& message);

  AccountDataSource& _accounts;
  const LoginSettings& _settings;
  shell::IFacebookSdk& _facebook;
  shell::WechatBridge& _wechat;
  shell::SignWithAppleBridge& _apple;
  shell::DialogWindow::Factory& _dialogs;
  shell::ISceneLoader& _scenes;
  net::EventHandleMethodMap& _events;
  CurrentUserInfo& _player;
  shell::GameObjectFactory& _objects;
  Task<> _choice;  // until its window has gone
};

}  // namespace tidewheel::account
