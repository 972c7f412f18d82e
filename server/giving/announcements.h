#pragma once

#include "server/base/casino.h"

namespace tidewheel::server {

// Tells all of a great win of the player's, with the film of it (videos/videos.h).
void AnnounceVideo(Casino& casino, const Json& video);
// The film is gone.
void WithdrawVideo(Casino& casino, const Json& videoId);

}  // namespace tidewheel::server
