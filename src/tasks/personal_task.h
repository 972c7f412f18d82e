#pragma once

#include <algorithm>
#include <cstdint>
#include <string>

#include "core/time/server_time.h"
#include "core/utils.h"
#include "engine/json/record.h"

namespace tidewheel::tasks {

// Something that the server sets the player to do, and what he gets for it.
struct PersonalTask {
  int Id = 0;
  std::string Title, Description;
  bool Completed = false;
  int64_t Progress = 0, Goal = 0;
  int64_t RewardCoins = 0;
  int RewardGems = 0;
  std::string Type;         // chooses its picture
  int64_t ExpiredTime = 0;  // on the server's clock; 0: never
  bool IsCollected = false;

  // How far it is: 1 at the goal, maybe more, and 0 without one.
  double Ratio() const { return Goal == 0 ? 0 : static_cast<double>(Progress) / static_cast<double>(Goal); }
  bool IsCollectable() const { return !IsCollected && (Completed || Ratio() >= 1); }
  bool HasExpired() const { return ExpiredTime != 0 && ExpiredTime <= core::Utils::ServerTime().Now(); }

  // Of the same task, told earlier or later: what he has reached by then, he has.
  void Keep(const PersonalTask& reached) {
    Completed |= reached.Completed;
    IsCollected |= reached.IsCollected;
    Progress = std::max(Progress, reached.Progress);
  }
  // Takes what can change in the life of a task.
  void Update(const PersonalTask& task) {
    Completed = task.Completed;
    ExpiredTime = task.ExpiredTime;
    IsCollected = task.IsCollected;
    Progress = task.Progress;
  }

  static constexpr JsonKey JsonKeys[] = {{"Id", "id"},
                                         {"Title", "title"},
                                         {"Description", "description"},
                                         {"Completed", "completed"},
                                         {"Progress", "progress"},
                                         {"Goal", "goal"},
                                         {"RewardCoins", "reward_coins"},
                                         {"RewardGems", "reward_gems"},
                                         {"Type", "type"},
                                         {"ExpiredTime", "expired_at"},
                                         {"IsCollected", "collected"}};
};
BOOST_DESCRIBE_STRUCT(PersonalTask, (),
                      (Id, Title, Description, Completed, Progress, Goal, RewardCoins, RewardGems, Type,
                       ExpiredTime, IsCollected))

}  // namespace tidewheel::tasks
