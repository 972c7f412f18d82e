#pragma once

#include "account/levels/current_user_level_exp.h"
#include "account/levels/level_up_window.h"
#include "account/levels/unlock_new_game_window.h"
#include "account/money/current_user_balance.h"
#include "shell/lobby/games/game_info_data_source.h"

namespace tidewheel::account {

// Gives the player experience, and celebrates when that brings a new level.
class AddExpManager : public Scoped {
 public:
  AddExpManager(CurrentUserLevelExp& levelExp, CurrentUserBalance& balance,
                const shell::GameInfoDataSource& games, LevelUpWindow::Factory& levelUpWindows,
                UnlockNewGameWindowV1::Factory& unlockWindows, net::EventHandleMethodMap& events);

  // The experience counts at once. Ends when the player has seen all that comes of it, and has the award.
  Task<> AddExp(int64_t exp, net::Booking booking = net::Booking::Present());

 private:
  Task<> ShowLevelUpAsync(RenderLevelUpData data);
  Task<> RenderLevelUpWindow(RenderLevelUpData data);
  Task<> RenderUnlockNewGameWindow(std::string unlockGameName);

  CurrentUserLevelExp& _levelExp;
  CurrentUserBalance& _balance;
  const shell::GameInfoDataSource& _games;
  LevelUpWindow::Factory& _levelUpWindows;
  UnlockNewGameWindowV1::Factory& _unlockWindows;
};

}  // namespace tidewheel::account
