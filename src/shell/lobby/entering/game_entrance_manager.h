#pragma once

#include "engine/platform/preferences.h"
#include "net/events/event_queue_runner.h"
#include "net/session/game_remote_api.h"
#include "shell/dialogs/dialog_window.h"
#include "shell/lobby/entering/initialize_game_data.h"
#include "shell/lobby/games/game_info_data_source.h"
#include "shell/lobby/player.h"

namespace tidewheel::shell {

// Knows when matches between players take place.
class ITournaments {
 public:
  virtual ~ITournaments() = default;
  struct Match {
    std::string game_name;
    int64_t start_at = 0;  // in the server's time
  };
  // All that are announced or under way.
  virtual std::vector<Match> Matches() const = 0;
  virtual Stream<Nothing> Changed() const = 0;
};

// The way into every game. Where the player may not go in, or can't pay the lowest bet, he is told, and
// nothing else happens.
//
// The server's answer chooses the scene, in whose container the game finds a GameInfo, the GameLevelInfo and
// the InitializeGameData, and its web pages the EnteredGame. An answer that leads nowhere, and doesn't say
// why, is an error.
class GameEntranceManager : public Scoped {
 public:
  // There may be no tournaments, and no record.
  GameEntranceManager(GameInfoDataSource& games, IPlayer& player, DialogWindow::Factory& dialogs,
                      net::EventQueueRunner& events, net::IGameRemoteApi& api, Preferences& preferences,
                      ITournaments* tournaments, IGameSessionRecord* record);

  // While the server is being asked, further calls do nothing.
  void Enter(const std::string& game, const LobbyGameLevelInfo& level);
  // Into one of the rooms for that level.
  void EnterRoom(const std::string& game, const LobbyGameLevelInfo& level, const std::string& gameZoneId);
  void EnterVipGame(const VipGameInfo& game);
  // Into the game that he has entered last, for who can't know how it stands: it begins anew with what the
  // server has.
  void EnterAgain();
  // Whether more of the player's bet is due there. To go on with it, he needs no coins, however the game has
  // ended meanwhile.
  void SetIsUnfinished(bool isUnfinished);

  bool IsLevelLock(const LobbyGameLevelInfo& level) const { return _player.Level() < level.locked_until; }
  // By its place in the lobby.
  bool IsLevelLock(const LobbyGameInfo& game) const {
    return !game.paid_for_unlock && _player.Level() < game.level_locked_until;
  }
  bool GetGameTournamentPending(std::string_view game) const;

  // Open a game early for gems, which come back when the server refuses.
  void PayPreview(const LobbyGameInfo& game);
  void PayNormal(const LobbyGameInfo& game);

 private:
  // What the scene of a game gets.
  struct Entry {
    GameInfo game;
    GameLevelInfo level;
    std::optional<InitializeGameData> data{};
  };
  bool CanPay(int64_t minBet, CurrencyType currency, const std::string& gameZoneId);
  void TryEnter(const std::string& name, const LobbyGameLevelInfo& level, const std::string& gameZoneId,
                const char* lockedTitle);
  Task<> EnterAsync(Entry way, std::string gameZoneId);
  Task<> FollowAsync(std::shared_ptr<Entry> entry, Json answer);
  void TellError(int status);

  GameInfoDataSource& _games;
  IPlayer& _player;
  DialogWindow::Factory& _dialogs;
  net::EventQueueRunner& _events;
  net::IGameRemoteApi& _api;
  Preferences& _preferences;
  ITournaments* _tournaments;
  IGameSessionRecord* _record;
  Task<net::ServerResponse> _answer;
  std::shared_ptr<Entry> _entry;  // until a scene has it
  std::optional<std::pair<Entry, std::string>> _last;
};

}  // namespace tidewheel::shell
