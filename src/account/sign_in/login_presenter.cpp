/*
 * Leads the player from the start to a loaded scene: makes sure that the device's id is kept,
 * finds the region and perhaps a server, then sends the login. From there the server decides by
 * events, which may ask for a sign-up, redirect to another address or load the scene. FollowAsync
 * watches over each login or sign-up, and steps in only when no event has led the player on. Most
 * dead ends run back into Initialize, so a step has to bear being repeated.
 */
#include "account/sign_in/login_presenter.h"

#include <algorithm>

#include "core/text/localize_manager.h"
#include "engine/base/log.h"

namespace tidewheel::account {
namespace {

constexpr int mostRedirects = 10;

struct ToOtherGameData {
  bool enable = false;
};
BOOST_DESCRIBE_STRUCT(ToOtherGameData, (), (enable))

struct SetBundleUrlData {
  std::string url, cn_url;  // the latter, where it isn't empty, is for players in China
};
BOOST_DESCRIBE_STRUCT(SetBundleUrlData, (), (url, cn_url))

struct DownloadAssetsData {
  std::vector<std::string> name;
};
BOOST_DESCRIBE_STRUCT(DownloadAssetsData, (), (name))

struct RedirectData {
  std::string http;  // the address of a server
};
BOOST_DESCRIBE_STRUCT(RedirectData, (), (http))

struct ErrorData {
  std::string msg;  // a term
};
BOOST_DESCRIBE_STRUCT(ErrorData, (), (msg))

struct ServerMsgData {
  std::string content;
};
BOOST_DESCRIBE_STRUCT(ServerMsgData, (), (content))

}  // namespace

Task<> LoginPresenter::InitializeAsync() {
  // Hidden until the server's load_other_scene event says which of the two scenes it is to be.
  if (_loginSettings.CheckLoadOtherScene()) _view->SetActive(false);
  _view->ShowLoading();
  // Without its id, the next start would find a new player. The server inside the program needs room, too.
  if (!co_await _device.KeepAsync() || _serverSettings.Url().empty()) {
    co_await _view->ShowServerMsg(core::Localized("no_room"));
    co_return _scenes.Reboot();
  }
  // Before the choice and the login, because it takes the region's server, to which they then
  // send.
  co_await _dataSource.CheckRegionAsync();
  if (_loginSettings.selectServers) co_await ChooseServerAsync();
  TryLogin();
}

Task<> LoginPresenter::ChooseServerAsync() {
  // Runs until a server is set. The loading screen comes back before each further round; for the
  // first, the caller has shown it.
  for (;; _view->ShowLoading()) {
    std::optional<net::ServerListInfo> list = co_await _dataSource.GetServersAsync();
    if (!list) {
      co_await _view->NetworkErrorEnsureRetry();
      continue;
    }
    if (list->servers.size() == 1) co_return _dataSource.SetServer(list->servers.front());
    std::optional<net::ServerInfo> last;
    auto found = std::ranges::find(list->servers, _dataSource.LastSelectServerName(), &net::ServerInfo::name);
    // A server that is gone from the list or in maintenance isn't offered as the last one.
    if (found != list->servers.end() && !found->in_maintenance) last = *found;
    if (auto chosen = co_await _view->ShowSelectServer(*list, last)) co_return _dataSource.SetServer(*chosen);
  }
}

// The count grows with each redirect that is followed. This returns at once, so the lambdas hold
// nothing but this; FollowAsync keeps its own copies of them.
void LoginPresenter::TryLogin(int redirects) {
  _view->ShowLoading();
  FollowAsync([this](auto callbacks) { return _dataSource.TryLogin(callbacks); }, [this] { TryLogin(); },
              redirects)
      .Forget();
}

Task<> LoginPresenter::SignUpAsync() {
  std::string avatar = co_await _view->ShowSelectAvatar();
  // The avatar can be captured by reference, as this coroutine stays until the request is over.
  // Another try asks for the avatar again.
  co_await FollowAsync([&](auto callbacks) { return _dataSource.SignUp(avatar, callbacks); },
                       [this] { SignUpAsync().Forget(); }, 0);
}

Task<> LoginPresenter::FollowAsync(std::function<Task<bool>(net::RunFromServerCallbacks)> send,
                                   std::function<void()> again, int redirects) {
  // Shared with the callbacks: leads is set once an event has taken over, isError when the
  // request's error handler was called, and why holds the reason for a refusal.
  auto leads = std::make_shared<bool>(false), isError = std::make_shared<bool>(false);
  auto why = std::make_shared<std::string>();
  auto explain = [this, why](const ErrorData& data) -> Task<> {
    // A device account has no further question to answer, so it reads the reason at once. For
    // others it is kept and shown together with the offer to play as a guest.
    if (_dataSource.SignInType() == UserType::Device) {
      co_await _dialogs.CreateOkAsync("", core::Localized(data.msg));
    } else {
      *why = core::Localized(data.msg);
    }
  };
  Task<bool> call = send(
      Callbacks(leads, redirects).On("error", explain).OverrideErrorHandle([isError] { *isError = true; }));
  // Waits for the end and not for the value, so that a call that failed gets to the branches
  // below.
  co_await call.WhenEnded();
  // Checked first: whatever the call gave, the event's handler is already at work, and a second
  // message would get in its way. The view may also have gone during the wait.
  if (*leads || !_view) co_return;
  if (*isError) {
    co_await _view->NetworkErrorEnsureRetry();
    // Where servers can be chosen, it starts from the top, so that the player can take another
    // one.
    _loginSettings.selectServers ? Initialize() : again();
  } else if (call.Status() == TaskStatus::Done && !call.Value()) {
    co_await ShowRefusalAsync(*why);
  } else {
    // The call failed, or it succeeded without an event that leads anywhere.
    co_await ShowErrorAsync();
  }
}

net::RunFromServerCallbacks LoginPresenter::Callbacks(std::shared_ptr<bool> leads, int redirects) {
  return net::RunFromServerCallbacks()
      .On("load_other_scene",
          [this](const ToOtherGameData& data) -> Task<> {
            if (data.enable) {
              co_await _catalog.LoadSceneAloneAsync(_loginSettings.otherSceneName);
            } else {
              _view->SetActive(true);
            }
          })
      .On("set_bundle_url",
          [this](const SetBundleUrlData& data) {
            bool isChina = _serverSettings.CurrentRegion() == net::Region::Cn && !data.cn_url.empty();
            const std::string& url = isChina ? data.cn_url : data.url;
            LogInfo("LoginPresenter", "use bundle url {}", url);
            return _resources.Initialize(url);
          })
      .On("download_specific_resources",
          [this](const DownloadAssetsData& data) { return _view->DownloadAssets(data.name); })
      .On("render_sign_up",
          [=, this] {
            *leads = true;
            // Started and not awaited, so that the login can end while the sign-up follows its own
            // request.
            SignUpAsync().Forget();
          })
      .On("render_blacklist_user",
          [=, this](const BlacklistUserData& data) {
            *leads = true;
            _view->ShowBlacklistUser(data);
          })
      .On("render_force_redirect",
          [=, this](const RedirectData& data) {
            // Ends circles of servers that send to each other. The login starts at 0 and the tenth
            // redirect makes it 10; the next one is ignored, and FollowAsync goes by how the call
            // ended.
            if (redirects == mostRedirects) return;
            *leads = true;
            // The address has to change before the login is sent again.
            _dataSource.SetUrlBase(data.http);
            TryLogin(redirects + 1);
          })
      .On("render_server_msg",
          [=, this](const ServerMsgData& data) {
            *leads = true;
            ShowMessageAsync(data.content).Forget();
          })
      .OnStart("load_scene", [leads] { *leads = true; })  // or to the offer to start anew
      .OnFinish("load_scene", [this] {
        if (_view) _view->Destroy();
      });
}

Task<> LoginPresenter::ShowMessageAsync(std::string message) {
  co_await _view->ShowServerMsg(std::move(message));
  Initialize();
}

Task<> LoginPresenter::ShowErrorAsync() { return ShowMessageAsync(core::Localized("unknown_error")); }

Task<> LoginPresenter::ShowRefusalAsync(std::string why) {
  // Playing as a guest is signing in by the device, so there is nothing else to offer. A guest who
  // is refused ends here, too.
  if (_dataSource.SignInType() == UserType::Device) co_return co_await ShowErrorAsync();
  // Without proof the server was never asked, so the reason is found here.
  if (_dataSource.LacksProof()) why = core::Localized("sign_in_locked");
  if (!why.empty()) why += "\n\n";
  bool isGuest =
      co_await _dialogs.CreateOkCancelAsync("", why + core::Localized("sign_in_as_guest"),
                                            core::Localized("play_as_guest"), core::Localized("retry"));
  // Before Initialize, whose login then goes by the device. Otherwise the same account is tried
  // again.
  if (isGuest) _dataSource.PlayAsGuest();
  Initialize();
}

}  // namespace tidewheel::account
