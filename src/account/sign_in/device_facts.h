#pragma once

#include <string>

namespace tidewheel::account {

// The machine that the game runs on, as the server wants to know it.
struct DeviceFacts {
  std::string os, model, cpu;
  int ram = 0;           // MB
  int cpuFrequency = 0;  // MHz

  static DeviceFacts Read();
};

}  // namespace tidewheel::account
