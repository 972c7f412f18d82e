#pragma once

#include <string>

namespace tidewheel::account {

// The machine that the game runs on, as the server wants to know it.
struct DeviceFacts {
  std::string id;  // of this system and user, as long as it is installed; empty where there is none
  std::string os, model, cpu;
  int ram = 0;           // MB
  int cpuFrequency = 0;  // MHz

  static DeviceFacts Read();
};

}  // namespace tidewheel::account
