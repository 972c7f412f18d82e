#pragma once

#include <optional>

#include "net/calls/event_queue_http_client.h"
#include "shell/lobby/games/game_asset_provider.h"
#include "shell/lobby/games/game_info.h"

namespace tidewheel::shell {

// The catalogue of the games that the server offers, by their names. Those of the lobby can be kept: they
// follow what the server tells later, also by the event "update_game_infos".
class GameInfoDataSource : public Scoped {
 public:
  using Games = std::vector<std::shared_ptr<LobbyGameInfo>>;

  GameInfoDataSource(net::EventQueueHttpClient& httpClient, net::EventHandleMethodMap& events,
                     GameAssetProvider& assets);

  // In place of all that the lobby had.
  void Set(Games games);
  const Games& LobbyGameInfos() const { return _lobbyGames; }

  // None when there is no such game. One that is both in the lobby and in the VIP hall is there once for
  // each; GetGameInfo gives the lobby's.
  std::shared_ptr<const GameInfo> GetGameInfo(std::string_view name) const;
  std::shared_ptr<const LobbyGameInfo> GetLobbyGameInfo(std::string_view name) const;
  std::shared_ptr<const VipGameInfo> GetVipGameInfo(std::string_view name) const;

  // Whether the name holds that of a game that is played standing, as its variants do. It looks through the
  // content: keep the answer.
  bool IsVerticalGame(std::string_view name) const;

  // Ask the server. None when it doesn't tell; what can't be read is a failure.
  Task<std::optional<VipLobbyData>> RequestVipLobbyDataAsync();
  Task<std::optional<std::vector<GameRoomInfo>>> RequestRoomInfosAsync(std::string name);

  // Pays with gems for playing a game early. Whether the server has taken them; the game changes by an event.
  Task<bool> PayPreviewAsync(std::string name, int64_t gem) { return PayAsync("unlock_exp_game", name, gem); }
  Task<bool> PayNormalAsync(std::string name, int64_t gem) { return PayAsync("unlock_game", name, gem); }

  // Whether a game of the lobby is only announced: now, then when that changes.
  Stream<bool> ObserveComingSoon(std::string_view name) const;

  // As the server told it last; none before that.
  const std::optional<VipLobbyData>& VipLobbyDataCache() const { return _vipLobby; }

  // What the VIP hall's window was like when its scene ended.
  bool IsVipLobbyOpened = false;
  float VipLobbyScrollContainerNormalizedScrollPosition = 0;

 private:
  Task<bool> PayAsync(const char* tag, std::string name, int64_t gem);

  net::EventQueueHttpClient& _httpClient;
  GameAssetProvider& _assets;
  Games _lobbyGames;
  std::optional<VipLobbyData> _vipLobby;
};

}  // namespace tidewheel::shell
