#include "shell/lobby/entering/game_entrance_manager.h"

#include <algorithm>

#include "core/text/localize_manager.h"
#include "core/time/server_time.h"
#include "core/utils.h"
#include "engine/object/world.h"
#include "engine/platform/own_key.h"
#include "engine/task/waits.h"
#include "shell/bridges/web/web_view_url_mgr.h"
#include "shell/dialogs/failure_words.h"

namespace tidewheel::shell {
namespace {

constexpr double longestWayIn = 5;  // seconds: the scene may be named over the channel

// Is there while more of the player's bet is due in this zone.
std::string KeyOfUnfinished(const Preferences& preferences, const std::string& gameZoneId) {
  return OwnKey(preferences, "unfinished_bet/" + gameZoneId);
}

}  // namespace

GameEntranceManager::GameEntranceManager(GameInfoDataSource& games, IPlayer& player,
                                         DialogWindow::Factory& dialogs, net::EventQueueRunner& events,
                                         net::IGameRemoteApi& api, Preferences& preferences,
                                         ITournaments* tournaments, IGameSessionRecord* record)
    : _games(games),
      _player(player),
      _dialogs(dialogs),
      _events(events),
      _api(api),
      _preferences(preferences),
      _tournaments(tournaments),
      _record(record) {}

void GameEntranceManager::Enter(const std::string& game, const LobbyGameLevelInfo& level) {
  TryEnter(game, level, level.game_zone_id, "locked");
}

void GameEntranceManager::EnterRoom(const std::string& game, const LobbyGameLevelInfo& level,
                                    const std::string& gameZoneId) {
  TryEnter(game, level, gameZoneId, "room_locked");
}

void GameEntranceManager::TryEnter(const std::string& name, const LobbyGameLevelInfo& level,
                                   const std::string& gameZoneId, const char* lockedTitle) {
  if (IsLevelLock(level)) {
    std::string needed = std::to_string(level.locked_until);
    return _dialogs.CreateOk(core::Localized(lockedTitle),
                             core::Localized("locked_until_level_N", {{"{N}", needed}}), {});
  }
  auto game = _games.GetLobbyGameInfo(name);
  if (!game || !CanPay(level.MinBet(), game->BetType(), gameZoneId)) return;
  EnterAsync({*game, {level.id, level.title}}, gameZoneId).Forget();
}

void GameEntranceManager::EnterVipGame(const VipGameInfo& game) {
  if (!CanPay(game.min_bet, game.BetType(), game.game_zone_id)) return;
  EnterAsync({game, {game.level_id, game.level_name}}, game.game_zone_id).Forget();
}

bool GameEntranceManager::CanPay(int64_t minBet, CurrencyType currency, const std::string& gameZoneId) {
  return _preferences.Has(KeyOfUnfinished(_preferences, gameZoneId)) ||
         _player.ValidateEnough(minBet, currency);
}

void GameEntranceManager::SetIsUnfinished(bool isUnfinished) {
  if (!_last) return;
  const std::string key = KeyOfUnfinished(_preferences, _last->second);
  if (isUnfinished) {
    _preferences.SetInteger(key, 1);
  } else {
    _preferences.Delete(key);
  }
}

void GameEntranceManager::EnterAgain() {
  if (_last) EnterAsync(_last->first, _last->second).Forget();
}

Task<> GameEntranceManager::EnterAsync(Entry way, std::string gameZoneId) {
  if (_answer.IsRunning()) co_return;
  _last = {way, gameZoneId};
  const Subscription onWay = _events.BeginWay();
  const net::Booking entering;
  _answer = entering.Do([&] { return _api.EnterAsync(std::move(gameZoneId), _player.UuId()); });
  co_await _answer.WhenEnded();
  Task<net::ServerResponse> answer = std::exchange(_answer, {});
  if (answer.Status() == TaskStatus::Cancelled) co_return;
  if (answer.Status() == TaskStatus::Failed) co_return TellError(0);
  net::ServerResponse response = answer.Value();
  if (response.isError || response.explanation) co_return;  // he has been told
  Json events = response.content["events"];
  if (!events.IsArray()) co_return TellError(response.status);

  auto entry = _entry = std::make_shared<Entry>(std::move(way));
  entering.End();
  Task<> list = entering.Do([&] { return FollowAsync(entry, response.content); });
  co_await list.WhenEnded();
  if (net::TellsThePlayer(events)) co_return;
  if (list.Status() == TaskStatus::Done) co_await Seconds(longestWayIn);
  if (_entry == entry) TellError(response.status);
}

Task<> GameEntranceManager::FollowAsync(std::shared_ptr<Entry> entry, Json answer) {
  if (_record) _record->Update({});  // what it has is of the game before
  auto own = std::make_shared<net::EventHandleMethodMap>();
  own->Register("last_confirmed", {*this, [this, entry, batch = answer["batch"]](const Json& event) {
                                     entry->data = {event, batch, entry->game.IsRoom};
                                     Json game = event["data"]["game"];
                                     if (_record && !game.IsNone()) _record->Update(game);
                                   }});
  // For the next scene, whichever list loads it.
  World::Get().ForNextScene([self = Ref(*this), entry](Container& scene) {
    if (!self || self->_entry != entry) return;
    self->_entry = nullptr;
    scene.BindValue(entry->game);
    scene.BindValue(entry->level);
    scene.BindValue(EnteredGame{entry->game.name});
    if (entry->data) scene.BindValue(*entry->data);
  });
  co_await _events.RunAsync(answer["events"], own);
}

void GameEntranceManager::TellError(int status) {
  if (status < 400) return _dialogs.CreateOk(core::Localized("game_did_not_open"));
  const FailureWords words = WordsOfServerError(status);
  _dialogs.CreateOk(words.title, words.content, {});
}

bool GameEntranceManager::GetGameTournamentPending(std::string_view game) const {
  if (!_tournaments) return false;
  std::vector<ITournaments::Match> matches = _tournaments->Matches();
  auto match = std::ranges::find(matches, game, &ITournaments::Match::game_name);
  return match != matches.end() && match->start_at < core::Utils::ServerTime().Now();
}

void GameEntranceManager::PayPreview(const LobbyGameInfo& game) {
  _player
      .PayForAsync({{"gem", game.experience_gem}},
                   [&] { return _games.PayPreviewAsync(game.name, game.experience_gem); })
      .Forget();
}

void GameEntranceManager::PayNormal(const LobbyGameInfo& game) {
  _player
      .PayForAsync({{"gem", game.unlock_gem}},
                   [&] { return _games.PayNormalAsync(game.name, game.unlock_gem); })
      .Forget();
}

}  // namespace tidewheel::shell
