#pragma once

#include "engine/json/record.h"

namespace tidewheel::net {

// What the server sets for the sessions of all games, and what holds until it does.
struct SessionLimits {
  int confirm_error_retry_count = 3;               // after these the player is asked
  int confirm_time_out = 30, enter_time_out = 90;  // seconds
};
BOOST_DESCRIBE_STRUCT(SessionLimits, (), (confirm_error_retry_count, confirm_time_out, enter_time_out))

}  // namespace tidewheel::net
