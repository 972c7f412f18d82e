/*
 * Rethrows the exception being handled to tell a cancellation from a failure, and logs only the
 * latter.
 */
#include "engine/task/guard.h"

#include "engine/base/log.h"

namespace tidewheel {

void LogFailure(std::string_view who, std::string_view doing) {
  try {
    // With no exception being handled, this would terminate the program.
    throw;
  } catch (const Cancelled&) {
  } catch (...) {
    LogError(who, "{}{}{}", doing, doing.empty() ? "" : " failed: ", Describe(std::current_exception()));
  }
}

}  // namespace tidewheel
