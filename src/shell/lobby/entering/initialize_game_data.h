#pragma once

#include <string>

#include "core/data/json_fields.h"

namespace tidewheel::shell {

// What the scene of a game finds bound in its container, beside the GameInfo: the level that the player has
// chosen,
struct GameLevelInfo {
  std::string Id, Name;
};

// and how the game stands. None when the server hasn't told.
struct InitializeGameData {
  Json event;  // "last_confirmed", whole
  Json Batch;  // the results to play next
  bool IsRoom = false;

  Json LastRunSpinResult() const { return event["data"]; }
  int64_t PendingWin() const { return core::GetLong(event, "pending_win", 0); }
  int64_t ResumeBet() const { return core::GetLong(event, "force_bet_amount", 0); }
};

// Keeps what was recorded of a game in its last result.
class IGameSessionRecord {
 public:
  virtual ~IGameSessionRecord() = default;
  virtual void Update(const Json& game) = 0;
};

}  // namespace tidewheel::shell
