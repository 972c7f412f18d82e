#pragma once

#include "engine/task/scope.h"

namespace tidewheel {

// For a catch block: logs what was thrown, with who it was and what that was doing. A cancellation is silent.
void LogFailure(std::string_view who, std::string_view doing = {});
inline void LogFailure(const Scoped& who, std::string_view doing = {}) { LogFailure(who.LogName(), doing); }

// Runs code of somebody in its scope. A failure is logged, and the caller goes on.
template <class Code>
void Guard(const Scoped& who, const Code& code) {
  Scope::Enter enter(who.GetScope());
  try {
    code();
  } catch (...) {
    LogFailure(who);
  }
}

}  // namespace tidewheel
