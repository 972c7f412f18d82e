#include "account/levels/add_exp_manager.h"

namespace tidewheel::account {
namespace {

struct ChangeExpData {
  int64_t exp = 0;
};
BOOST_DESCRIBE_STRUCT(ChangeExpData, (), (exp))

}  // namespace

AddExpManager::AddExpManager(CurrentUserLevelExp& levelExp, CurrentUserBalance& balance,
                             const shell::GameInfoDataSource& games, LevelUpWindow::Factory& levelUpWindows,
                             UnlockNewGameWindowV1::Factory& unlockWindows, net::EventHandleMethodMap& events)
    : _levelExp(levelExp),
      _balance(balance),
      _games(games),
      _levelUpWindows(levelUpWindows),
      _unlockWindows(unlockWindows) {
  events.Register("add_exp", {*this, [this](const ChangeExpData& data) { return AddExp(data.exp); }});
}

Task<> AddExpManager::AddExp(int64_t exp, net::Booking booking) {
  int fromLevel = _levelExp.Level();
  int64_t fromMaxBet = _levelExp.MaxBet();
  _levelExp.AddExp(exp);
  int toLevel = _levelExp.Level();
  if (toLevel == fromLevel) {
    _levelExp.NotifyExpPercentageChangeTo(_levelExp.ExpPercentage());
    co_return;
  }

  CurrentUserLevelExp::Config reached = _levelExp.GetLevelConfig(toLevel);
  _levelExp.NotifyExpPercentageChangeTo(1);
  Task<> show = ShowLevelUpAsync({.FromLevel = fromLevel,
                                  .ToLevel = toLevel,
                                  .CoinAward = reached.coin,
                                  .GemAward = reached.gem,
                                  .FromMaxBet = fromMaxBet,
                                  .ToMaxBet = reached.max_bet});
  co_await _balance.GainAsync({.coin = reached.coin, .gem = reached.gem}, show, std::move(booking));

  const auto& games = _games.LobbyGameInfos();
  auto unlocked = std::ranges::find(games, toLevel, &shell::LobbyGameInfo::level_locked_until);
  if (unlocked != games.end()) co_await RenderUnlockNewGameWindow((*unlocked)->name);
}

Task<> AddExpManager::ShowLevelUpAsync(RenderLevelUpData data) {
  co_await RenderLevelUpWindow(data).WhenEnded();
  _levelExp.NotifyLevelChanged();
  _levelExp.NotifyExpPercentageChangeTo(0);
  _levelExp.NotifyExpPercentageChangeTo(_levelExp.ExpPercentage());
}

Task<> AddExpManager::RenderLevelUpWindow(RenderLevelUpData data) {
  return _levelUpWindows.ShowTaskAsync("level up", [=](LevelUpWindow& window) { window.Render(data); });
}

Task<> AddExpManager::RenderUnlockNewGameWindow(std::string unlockGameName) {
  return _unlockWindows.ShowTaskAsync("unlock new game",
                                      [=](UnlockNewGameWindowV1& window) { window.Render(unlockGameName); });
}

}  // namespace tidewheel::account
