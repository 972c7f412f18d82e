#pragma once

#include "engine/base/pixels.h"
#include "engine/task/task.h"

namespace tidewheel::shell {

// The camera on the back of the phone.
class ICamera {
 public:
  virtual ~ICamera() = default;
  // Asks the player, where he hasn't allowed it yet; whether he does.
  virtual Task<bool> StartAsync() = 0;
  virtual void Stop() = 0;
  // What it sees now, since it was started. All are of the same size.
  virtual Pixels TakePicture() = 0;
  virtual void SetTorch(bool on) = 0;
};

}  // namespace tidewheel::shell
