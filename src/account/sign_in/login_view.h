#pragma once

#include "account/sign_in/avatar_chooser_window.h"
#include "account/sign_in/login_presenter.h"
#include "account/sign_in/select_server_view.h"
#include "engine/controls/slider.h"

namespace tidewheel::account {

// The first screen of the game. One text says how far signing in is, and what the player can do.
class LoginView : public Component,
                  public LoginPresenter::IView,
                  public shell::ResManager::IDownloadListener,
                  public IPointerClick {
 public:
  void ShowLoading() override;
  Task<> DownloadAssets(std::vector<std::string> names) override;
  // A touch of the text begins a letter to those who can help.
  void ShowBlacklistUser(const BlacklistUserData& data) override;
  // Where the scene that was to come isn't there, this one stays.
  void Destroy() override;
  void SetActive(bool active) override;
  // A tap anywhere on this screen ends these, from half a second after they have come. What is tapped in a
  // window above it doesn't count.
  Task<> ShowServerMsg(std::string message) override;
  Task<> NetworkErrorEnsureRetry() override;
  Task<std::string> ShowSelectAvatar() override;
  Task<std::optional<net::ServerInfo>> ShowSelectServer(net::ServerListInfo list,
                                                        std::optional<net::ServerInfo> last) override;

  void OnStartDownload(size_t index, size_t count) override;
  void OnProgress(float part) override;
  void OnDownloadCompleted() override;

  void PointerClicked(const PointerEvent&) override { TakeTap(); }
  // Whether the player is asked for one: then this was his answer.
  bool TakeTap();

 private:
  void Created() override { _presenter->SetView(*this); }
  void Started() override { _presenter->Initialize(); }
  // In place of whatever the text has said or asked.
  void SetText(const std::string& value);
  Task<> AnimateLoadingAsync();
  Task<> TapAsync();

  Ref<Object> content;
  Ref<Text> text;
  Ref<Slider> progressSlider;
  Ref<Text> progressText;
  Ref<Object> avatarChooserWindowParent;
  Ref<AvatarChooserWindow> avatarChooserWindow;  // the template
  Ref<SelectServerView> selectServer;
  Injected<LoginPresenter> _presenter;
  Injected<shell::ResManager> _resources;
  Injected<DeviceIdentity> _device;
  Injected<shell::DialogWindow::Factory> _dialogs;
  Event<> _tapped;
  Task<> _loading, _tap;

  BOOST_DESCRIBE_CLASS(LoginView, (Component), (), (),
                       (content, text, progressSlider, progressText, avatarChooserWindowParent,
                        avatarChooserWindow, selectServer, _presenter, _resources, _device, _dialogs))
};

}  // namespace tidewheel::account
