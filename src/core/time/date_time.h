#pragma once

#include <cstdint>
#include <ctime>

namespace tidewheel::core {

// The date and time that the device's clock shows at a moment, given in seconds since 1970 (UTC).
std::tm ToDateTime(int64_t timestamp);

// The way back, by the time zone in the value.
int64_t ToTimestamp(std::tm dateTime);

}  // namespace tidewheel::core
