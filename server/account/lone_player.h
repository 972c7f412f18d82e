#pragma once

#include "engine/platform/folder.h"
#include "server/base/casino.h"

namespace tidewheel::server {

// A data folder may be from the time when the server had one player, in server.json. All of that goes to the
// first device that signs in. The file stays, and counts only for a server that has never run.
void TakeOverLonePlayer(Casino& casino, const Folder& folder);

}  // namespace tidewheel::server
