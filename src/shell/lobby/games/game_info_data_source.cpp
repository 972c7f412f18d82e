/*
 * Keeps the lobby's games and the VIP hall's, found by name, and asks the server for the hall, for
 * rooms and for unlocking. A lobby game that stays in the catalogue stays the same object: both
 * Set and the event write into the known one, so whoever holds it sees the change and hears its
 * Changed signal. The hall is instead replaced whole by each answer that comes.
 */
#include "shell/lobby/games/game_info_data_source.h"

#include <algorithm>

#include "core/time/server_time.h"
#include "core/utils.h"
#include "engine/base/log.h"
#include "net/calls/server_calls.h"

namespace tidewheel::shell {
namespace {

struct UpdateGameData {
  GameInfoDataSource::Games games;
};
BOOST_DESCRIBE_STRUCT(UpdateGameData, (), (games))

template <class Game>
std::shared_ptr<Game> FindGame(const std::vector<std::shared_ptr<Game>>& games, std::string_view name) {
  auto found = std::ranges::find_if(games, [&](const auto& game) { return game->name == name; });
  return found == games.end() ? nullptr : *found;
}

}  // namespace

GameInfoDataSource::GameInfoDataSource(net::EventQueueHttpClient& httpClient,
                                       net::EventHandleMethodMap& events, GameAssetProvider& assets)
    : _httpClient(httpClient), _assets(assets) {
  // Only changes games that the lobby has: null entries and unknown names are skipped, so a new
  // game has to come through Set.
  events.Register("update_game_infos", {*this, [this](const UpdateGameData& data) {
                                          for (const auto& newer : data.games) {
                                            auto game = newer ? FindGame(_lobbyGames, newer->name) : nullptr;
                                            if (!game) continue;
                                            LogInfo("GameInfoDataSource", "update {}", game->name);
                                            game->Update(*newer);
                                          }
                                        }});
}

void GameInfoDataSource::Set(Games games) {
  // First of all, because the loop and later FindGame look into each game without a check.
  std::erase(games, nullptr);
  for (auto& game : games) {
    // The known object takes the place of the new one in the list. Its id is copied here since
    // Update leaves it alone. A game missing from the new list is dropped, and later events no
    // longer reach it.
    if (auto known = FindGame(_lobbyGames, game->name)) {
      known->id = game->id;
      known->Update(*game);
      game = known;
    }
    // The room flag isn't among the fields described for reading, so it is set from the content
    // each time.
    const GameAsset* asset = _assets.Find(game->name);
    game->IsRoom = asset && asset->room;
  }
  _lobbyGames = std::move(games);
}

std::shared_ptr<const LobbyGameInfo> GameInfoDataSource::GetLobbyGameInfo(std::string_view name) const {
  return FindGame(_lobbyGames, name);
}

std::shared_ptr<const VipGameInfo> GameInfoDataSource::GetVipGameInfo(std::string_view name) const {
  return _vipLobby ? FindGame(_vipLobby->games, name) : nullptr;
}

std::shared_ptr<const GameInfo> GameInfoDataSource::GetGameInfo(std::string_view name) const {
  if (auto game = GetLobbyGameInfo(name)) return game;
  if (auto game = GetVipGameInfo(name)) return game;
  LogWarning("GameInfoDataSource", "no game info  {}", name);
  return nullptr;
}

bool GameInfoDataSource::IsVerticalGame(std::string_view name) const {
  constexpr size_t longestName = 40;
  for (size_t start = 0; start < name.size(); ++start) {
    // Tries each piece of the name, up to 40 characters long: "derby_2" has 7 + 6 + ... + 1 = 28
    // pieces, and an asset called "derby" is met at start 0, size 5. The bound by what remains
    // keeps substr from giving the same shorter piece again.
    for (size_t size = 1; size <= std::min(name.size() - start, longestName); ++size) {
      const GameAsset* asset = _assets.Find(name.substr(start, size));
      if (asset && asset->vertical) return true;
    }
  }
  return false;
}

Task<std::optional<VipLobbyData>> GameInfoDataSource::RequestVipLobbyDataAsync() {
  auto hall = co_await net::AskAsync<VipLobbyData>(_httpClient, {.api = "/games/vip_hall", .isBusy = true},
                                                   "render_vip_hall");
  // Without an answer the hall that was told before stays in the cache.
  if (!hall) co_return std::nullopt;
  std::erase(hall->games, nullptr);
  // The caller gets a copy of the cache, but both share the same game objects.
  co_return _vipLobby = std::move(hall);
}

Task<std::optional<std::vector<GameRoomInfo>>> GameInfoDataSource::RequestRoomInfosAsync(std::string name) {
  return net::GetObjectAsync<std::vector<GameRoomInfo>>(
      _httpClient, {.api = "/" + PathSegment(name) + "/rooms", .isBusy = true});
}

Task<bool> GameInfoDataSource::PayAsync(const char* tag, std::string name, int64_t gem) {
  return net::RunFromServer(
             _httpClient,
             {.api = "games/unlock",
              .httpMethod = "POST",
              .parameters = {{"tag", tag}, {"gem", std::to_string(gem)}, {"game", std::move(name)}},
              .isBusy = true,
              .isSentOnce = true})
      .played;
}

Stream<bool> GameInfoDataSource::ObserveComingSoon(std::string_view name) const {
  auto game = GetLobbyGameInfo(name);
  if (!game) return Single(false);
  // The lambda holds the game, so it lives on even if Set drops it, and reads coming_until itself,
  // so the end isn't fixed at the subscription. With 2, 1, then 0 left, Map gives true, true,
  // false and Distinct passes true, false.
  return core::Utils::ServerTime()
      .ObserveLeft([game] { return game->coming_until; })
      .Map([](int64_t left) { return left > 0; })
      .Distinct();
}

}  // namespace tidewheel::shell
