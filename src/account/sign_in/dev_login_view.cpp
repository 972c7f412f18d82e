/*
 * Stands in for the login screen and answers the presenter's questions by itself, so that a
 * developer gets into one game without a click. It gives itself to the presenter as the view and
 * to the app as the game's remote API, then starts the sign-in. The first load_scene event, which
 * would open the lobby, enters the game instead; later ones load their scene. Where a player would
 * have to read or decide something, it throws.
 */
#include "account/sign_in/dev_login_view.h"

#include <ranges>

#include "engine/base/log.h"
#include "engine/task/waits.h"

namespace tidewheel::account {
namespace {

struct LoadSceneData {
  std::string scene;
};
BOOST_DESCRIBE_STRUCT(LoadSceneData, (), (scene))

}  // namespace

void DevLoginViewGameBase::Created() {
  _presenter->SetView(*this);
  World::Get().App().BindInstance<net::IGameRemoteApi>(*this);
}

void DevLoginViewGameBase::Started() {
  // What the lobby would greet the player with.
  for (const char* type : {"render_wheel_game", "sync_transfer_data", "add_iap_gift", "show_webview"}) {
    _events->Register(type, {*this, [] {}});
  }
  // The flag lives in the handler itself, so it counts for as long as this registration does.
  _events->Register("load_scene",
                    {*this, [this, isFirst = true](const LoadSceneData& data) mutable -> Task<> {
                       if (std::exchange(isFirst, false)) {
                         Enter();
                       } else {
                         co_await _sceneLoader->LoadAsync(data.scene);
                       }
                     }});
  // Last, so that the handlers are there before the server's first events.
  _presenter->Initialize();
}

// At the highest level that the player has reached.
void DevLoginViewGameBase::Enter() {
  auto game = _games->GetLobbyGameInfo(gameName);
  if (!game) throw std::runtime_error("the lobby has no game " + gameName);
  // Searches from the back, which relies on the levels being listed from the lowest up. If all are
  // locked, nothing is entered.
  for (const auto& level : std::views::reverse(game->game_levels)) {
    if (!_entrances->IsLevelLock(level)) return _entrances->Enter(gameName, level);
  }
}

void DevLoginViewGameBase::ShowLoading() { LogInfo("DevLoginView", "连接服务器..."); }

Task<> DevLoginViewGameBase::DownloadAssets(std::vector<std::string>) { co_return; }

Task<> DevLoginViewGameBase::NetworkErrorEnsureRetry() {
  LogInfo("DevLoginView", "连接服务器失败 重试...");
  // The presenter tries again as soon as this returns; the pause keeps it from doing so without a
  // break.
  co_await Seconds(1);
}

Task<std::string> DevLoginViewGameBase::ShowSelectAvatar() { co_return "m001"; }

Task<std::optional<net::ServerInfo>> DevLoginViewGameBase::ShowSelectServer(
    net::ServerListInfo list, std::optional<net::ServerInfo> last) {
  // The presenter passes the last server only if it is still listed and not in maintenance, so it
  // needs no check here.
  if (last) co_return last;
  if (auto* recommended = list.FirstRecommendedServer()) co_return *recommended;
  if (!list.servers.empty()) co_return list.servers.front();
  co_await NetworkErrorEnsureRetry();
  // No choice makes the presenter's loop fetch the list again.
  co_return std::nullopt;
}

void DevLoginViewGameBase::ShowBlacklistUser(const BlacklistUserData& data) {
  throw std::runtime_error("the server lets this device in no more: " + data.content);
}

void DevLoginViewGameBase::SetActive(bool) {
  throw std::runtime_error("there is no other scene for developers");
}

Task<> DevLoginViewGameBase::ShowServerMsg(std::string message) {
  // Throwing also keeps the presenter from what follows the message, which is to reboot or to sign
  // in anew, over and over.
  throw std::runtime_error("the server doesn't sign in: " + message);
}

Task<net::ServerResponse> DevLoginViewGameBase::LeaveAsync(std::string, std::string) {
  co_return {Json::Parse(R"({"events":[{"type":"load_scene","scene":"Lobby"}]})")};
}

}  // namespace tidewheel::account
