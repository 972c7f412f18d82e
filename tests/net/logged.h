#pragma once

#include <string>

#include "engine/base/log.h"

namespace tidewheel::net {

// All that is logged while it lives.
struct Logged {
  Logged() {
    SetLogInfo(true);
    before = SetLogListener([this](LogLevel level, std::string_view, std::string_view text) {
      lines += text;
      if (level == LogLevel::Error) ++errors;
    });
  }
  Logged(const Logged&) = delete;
  ~Logged() {
    SetLogListener(before);
    SetLogInfo(false);
  }

  std::string lines;
  int errors = 0;

 private:
  LogListener before;
};

}  // namespace tidewheel::net
