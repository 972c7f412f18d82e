#include "account/levels/add_exp_manager.h"

#include "account/levels/unlock_new_game_window.h"

namespace tidewheel::account {
namespace {

struct ChangeExpData {
  int64_t exp = 0;
};
BOOST_DESCRIBE_STRUCT(ChangeExpData, (), (exp))

}  // namespace

AddExpManager::AddExpManager(CurrentUserLevelExp& levelExp, CurrentUserBalance& balance,
                             const shell::GameInfoDataSource& games, shell::GameObjectFactory& objects,
                             net::EventHandleMethodMap& events, const net::EventQueueRunner& runner)
    : _levelExp(levelExp), _balance(balance), _games(games), _objects(objects), _runner(runner) {
  events.Register("add_exp", {*this, [this](const ChangeExpData& data) -> Task<> {
                                const Task<> shown = AddExp(data.exp);
                                // What leads him there may come behind it in the same list.
                                if (!_runner.OnceThereAsync().IsRunning()) co_await shown;
                              }});
}

Task<> AddExpManager::AddExp(int64_t exp, net::Booking booking) {
  int fromLevel = _levelExp.LevelBefore(booking);
  int64_t fromMaxBet = _levelExp.GetLevelConfig(fromLevel).max_bet;
  _levelExp.AddExp(exp, booking);
  int toLevel = _levelExp.Level();
  if (toLevel <= fromLevel) {
    _levelExp.NotifyExpPercentageChangeTo(_levelExp.ExpPercentage());
    co_return;
  }

  CurrentUserLevelExp::Config reached = _levelExp.GetLevelConfig(toLevel);
  _levelExp.NotifyExpPercentageChangeTo(1);
  Task<> show = RenderLevelUpWindow({.FromLevel = fromLevel,
                                     .ToLevel = toLevel,
                                     .CoinAward = reached.coin,
                                     .GemAward = reached.gem,
                                     .FromMaxBet = fromMaxBet,
                                     .ToMaxBet = reached.max_bet});
  co_await _balance.GainAsync({.coin = reached.coin, .gem = reached.gem}, show, std::move(booking));

  const auto& games = _games.LobbyGameInfos();
  auto unlocked = std::ranges::find(games, toLevel, &shell::LobbyGameInfo::level_locked_until);
  if (unlocked == games.end()) co_return;
  co_await _objects.ShowTaskAsync<UnlockNewGameWindowV1>(
      [game = (*unlocked)->name](UnlockNewGameWindowV1& window) { window.Render(game); });
}

Task<> AddExpManager::RenderLevelUpWindow(RenderLevelUpData data) {
  co_await _runner.OnceThereAsync();
  auto show = [data](LevelUpWindow& window) { window.Render(data); };
  co_await _objects.ShowTaskAsync<LevelUpWindow>(show).WhenEnded();
  _levelExp.NotifyLevelChanged();
  _levelExp.NotifyExpPercentageChangeTo(0);
  _levelExp.NotifyExpPercentageChangeTo(_levelExp.ExpPercentage());
}

}  // namespace tidewheel::account
