#include "engine/task/guard.h"

#include "engine/base/log.h"

namespace tidewheel {

void LogFailure(const Scoped& who, std::string_view doing) {
  try {
    throw;
  } catch (const Cancelled&) {
  } catch (...) {
    LogError(who.LogName(), "{}{}{}", doing, doing.empty() ? "" : " failed: ",
             Describe(std::current_exception()));
  }
}

}  // namespace tidewheel
