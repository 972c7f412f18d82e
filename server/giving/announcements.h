#pragma once

#include "server/videos/videos.h"

namespace tidewheel::server {

// Tells all of a great win of the player's, with the film of it as the rankings have it.
void AnnounceVideo(Casino& casino, const VideoRankings& rankings, const Json& video);
// The film is gone.
void WithdrawVideo(Casino& casino, const Json& videoId);

}  // namespace tidewheel::server
