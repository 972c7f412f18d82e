#pragma once

#include <cstdint>

namespace tidewheel::net {

// The list of server events whose handler is being called: they are numbered as they come, from 1 on. It is 0
// outside of a handler, and after its first wait.
int64_t PlayingList();

// Whether that list has come after the one that is playing, and so tells of a later time.
inline bool IsNewerThanPlaying(int64_t list) { return PlayingList() > 0 && list > PlayingList(); }

}  // namespace tidewheel::net
