#pragma once

#include "server/base/casino.h"

// The files of replays, in a folder for each guid: "thumbnail.jpg" and "video.mp4". Anybody may read them. A
// folder belongs to the player who first writes into it.
namespace tidewheel::server {

// Whether the player has put both there.
bool HasReplayFiles(Casino& casino, const std::string& guid);
// From now on nobody writes into it.
void SealReplayFiles(Casino& casino, const std::string& guid);
void RemoveReplayFiles(Casino& casino, const std::string& guid);
// Behind the server's address.
std::string ReplayFilePath(const std::string& guid, std::string_view name);

}  // namespace tidewheel::server
