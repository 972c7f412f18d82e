#pragma once

#include <optional>
#include <string>
#include <vector>

#include "account/sign_in/account_data_source.h"
#include "shell/dialogs/dialog_window.h"
#include "shell/resources/res_manager.h"
#include "shell/scenes/scene_loader.h"

namespace tidewheel::account {

struct BlacklistUserData {
  std::string content, email;  // why, and where the player can ask
};
BOOST_DESCRIBE_STRUCT(BlacklistUserData, (), (content, email))

// Signs the player in: finds the server, logs in there, and does what the answer says, until the first scene
// is there. What fails is tried again whenever the player wants it.
class LoginPresenter : public Scoped {
 public:
  // What the player sees of it.
  class IView {
   public:
    virtual ~IView() = default;
    virtual void ShowLoading() = 0;
    // Ends when all of it is there.
    virtual Task<> DownloadAssets(std::vector<std::string> names) = 0;
    // The end: this player isn't let in.
    virtual void ShowBlacklistUser(const BlacklistUserData& data) = 0;
    // The first scene has been loaded.
    virtual void Destroy() = 0;
    virtual void SetActive(bool active) = 0;
    // These two end when the player wants to go on.
    virtual Task<> ShowServerMsg(std::string message) = 0;
    virtual Task<> NetworkErrorEnsureRetry() = 0;
    // Gives the key of the avatar that a new player chooses.
    virtual Task<std::string> ShowSelectAvatar() = 0;
    // `last` may be none. Gives none when the player wants a new list, because nothing can be chosen from
    // this.
    virtual Task<std::optional<net::ServerInfo>> ShowSelectServer(net::ServerListInfo list,
                                                                  std::optional<net::ServerInfo> last) = 0;
  };

  LoginPresenter(const net::ServerSettings& serverSettings, const LoginSettings& loginSettings,
                 AccountDataSource& dataSource, DeviceIdentity& device, shell::ResManager& resources,
                 Catalog& catalog, shell::DialogWindow::Factory& dialogs, shell::ISceneLoader& scenes)
      : _serverSettings(serverSettings),
        _loginSettings(loginSettings),
        _dataSource(dataSource),
        _device(device),
        _resources(resources),
        _catalog(catalog),
        _dialogs(dialogs),
        _scenes(scenes) {}

  // Comes first.
  void SetView(IView& view) { _view = view; }
  // Begins, or begins anew; returns at once.
  void Initialize() { InitializeAsync().Forget(); }

 private:
  Task<> InitializeAsync();
  Task<> ChooseServerAsync();
  // So many servers have sent the player on already.
  void TryLogin(int redirects = 0);
  Task<> SignUpAsync();
  // Sends a login or a sign-up, and does what the answer says. Where that leads nowhere, the player gets
  // something to press. `again` is for when there is no answer, and no other server to choose.
  Task<> FollowAsync(std::function<Task<bool>(net::RunFromServerCallbacks)> send, std::function<void()> again,
                     int redirects);
  // What an answer may bring before the first scene. `leads` is set by all that takes the player further.
  net::RunFromServerCallbacks Callbacks(std::shared_ptr<bool> leads, int redirects);
  // After these, all begins anew.
  Task<> ShowMessageAsync(std::string message);
  Task<> ShowErrorAsync();
  // An account that the server doesn't take, such as one with a wrong password, must not keep the player out:
  // he may go on without it, this time. `why` may be empty.
  Task<> ShowRefusalAsync(std::string why);

  const net::ServerSettings& _serverSettings;
  const LoginSettings& _loginSettings;
  AccountDataSource& _dataSource;
  DeviceIdentity& _device;
  shell::ResManager& _resources;
  Catalog& _catalog;
  shell::DialogWindow::Factory& _dialogs;
  shell::ISceneLoader& _scenes;
  Ref<IView> _view;
};

}  // namespace tidewheel::account
