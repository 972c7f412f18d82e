#pragma once

#include <string>

#include "server/base/casino.h"

namespace tidewheel::server {

// The id of the device that signs in or up, which is a secret: whoever has it opens the device's account.
// Refuses the call without one.
//
// Ids were once made of what everybody on the machine can read. Such a one opens nothing any more; but the
// user whose it was can name it as his "old_device_id", and what it led to goes by his new one from then on.
std::string KnowDevice(Casino& casino, const Call& call);

}  // namespace tidewheel::server
