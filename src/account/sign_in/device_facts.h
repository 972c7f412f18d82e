#pragma once

#include <string>

namespace tidewheel::account {

// The machine that the game runs on, as the server wants to know it.
struct DeviceFacts {
  // By which servers once knew this system and user. Everybody on the machine can work it out: it proves
  // nothing. Empty where there is none.
  std::string oldId;
  std::string os, model, cpu;
  int ram = 0;           // MB
  int cpuFrequency = 0;  // MHz

  static DeviceFacts Read();
};

}  // namespace tidewheel::account
