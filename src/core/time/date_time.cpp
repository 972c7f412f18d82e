/*
 * Converts between timestamps and the device's local time, using the offset in tm_gmtoff for the
 * way back.
 */
#include "core/time/date_time.h"

#include <fmt/core.h>

#include <stdexcept>

namespace tidewheel::core {

std::tm ToDateTime(int64_t timestamp) {
  std::tm dateTime;
  if (!localtime_r(&timestamp, &dateTime)) {
    throw std::out_of_range(fmt::format("there is no date for {} seconds", timestamp));
  }
  return dateTime;
}

int64_t ToTimestamp(std::tm dateTime) {
  // Taken first, since timegm reads the fields as UTC and overwrites tm_gmtoff.
  int64_t offset = dateTime.tm_gmtoff;
  return timegm(&dateTime) - offset;
}

}  // namespace tidewheel::core
