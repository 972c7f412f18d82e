#pragma once

#include "engine/json/json.h"
#include "engine/task/task.h"

namespace tidewheel::slots {

// Films what the player may want to show to others. None where nothing can be filmed.
class IGameRecording {
 public:
  virtual ~IGameRecording() = default;
  virtual void TakeThumbnail() = 0;
  virtual void StartRecordingOrResetTimeOutChecking() = 0;
  // Gives the film, if it was kept.
  virtual Task<Json> StopRecordingAsync(int64_t bet, int64_t win, double winRatio) = 0;
  // Offers the player to share it, and ends when he has answered.
  virtual Task<> ShareAsync(Json replay) = 0;
};

}  // namespace tidewheel::slots
