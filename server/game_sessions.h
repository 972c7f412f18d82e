#pragma once

#include <string>

#include "server/casino.h"

namespace tidewheel::server {

// Takes the records that a client had not confirmed when it left or was ended: {"session_id": …,
// "confirm_infos": […]}, or an empty text. Gives the events by which it forgets them.
Json ConfirmPending(Casino& casino, const std::string& pending);

}  // namespace tidewheel::server
