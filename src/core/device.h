#pragma once

#include <cstdint>
#include <string>

namespace tidewheel::core {

struct NumberFormat {
  std::string decimal = ".", group = ",";
};

// What the game asks the device, once, at its start. Tests and the driver choose their own.
struct Device {
  std::string language = "en";  // "en", "zh-CN" or "zh-TW"
  NumberFormat numbers;
  int64_t now = 0;  // UTC, in seconds since 1970

  static Device Read();
};

}  // namespace tidewheel::core
