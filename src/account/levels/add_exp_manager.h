#pragma once

#include "account/levels/current_user_level_exp.h"
#include "account/levels/level_up_window.h"
#include "account/money/current_user_balance.h"
#include "net/events/event_queue_runner.h"
#include "shell/lobby/games/game_info_data_source.h"
#include "shell/resources/game_object_factory.h"

namespace tidewheel::account {

// Gives the player experience, and celebrates when that brings a new level.
class AddExpManager : public Scoped {
 public:
  AddExpManager(CurrentUserLevelExp& levelExp, CurrentUserBalance& balance,
                const shell::GameInfoDataSource& games, shell::GameObjectFactory& objects,
                net::EventHandleMethodMap& events, const net::EventQueueRunner& runner);

  // The experience counts at once. Ends when the player has seen all that comes of it, and has the award.
  Task<> AddExp(int64_t exp, net::Booking booking = net::Booking::Present());

 private:
  Task<> RenderLevelUpWindow(RenderLevelUpData data);

  CurrentUserLevelExp& _levelExp;
  CurrentUserBalance& _balance;
  const shell::GameInfoDataSource& _games;
  shell::GameObjectFactory& _objects;
  const net::EventQueueRunner& _runner;
};

}  // namespace tidewheel::account
