#pragma once

#include "account/sign_in/login_presenter.h"
#include "engine/inject/injected.h"
#include "engine/object/object.h"
#include "net/session/game_remote_api.h"
#include "shell/lobby/entering/game_entrance_manager.h"
#include "shell/scenes/scene_loader.h"

namespace tidewheel::account {

// For developers, in place of the login screen: signs in without asking and goes straight into one game,
// which gets its answers from here instead of the server.
class DevLoginViewGameBase : public Component, public LoginPresenter::IView, public net::IGameRemoteApi {
 public:
  void ShowLoading() override;
  Task<> DownloadAssets(std::vector<std::string> names) override;
  void Destroy() override {}
  Task<> NetworkErrorEnsureRetry() override;
  Task<std::string> ShowSelectAvatar() override;
  Task<std::optional<net::ServerInfo>> ShowSelectServer(net::ServerListInfo list,
                                                        std::optional<net::ServerInfo> last) override;
  // What needs the player fails.
  void ShowBlacklistUser(const BlacklistUserData& data) override;
  void SetActive(bool active) override;
  Task<> ShowServerMsg(std::string message) override;

  Task<net::ServerResponse> LeaveAsync(std::string id, std::string pendingConfirmInfosJson) override;

 protected:
  std::string gameName = "fortune";

 private:
  void Created() override;
  void Started() override;
  void Enter();

  Injected<LoginPresenter> _presenter;
  Injected<net::EventHandleMethodMap> _events;
  Injected<shell::ISceneLoader> _sceneLoader;
  Injected<shell::GameInfoDataSource> _games;
  Lazy<shell::GameEntranceManager> _entrances;  // made when this is there to answer it

  BOOST_DESCRIBE_CLASS(DevLoginViewGameBase, (Component), (), (gameName),
                       (_presenter, _events, _sceneLoader, _games, _entrances))
};

}  // namespace tidewheel::account
