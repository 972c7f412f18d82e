#pragma once

#include <cstddef>

namespace tidewheel::net {

// How many handlers of server events, and actions around them, all maps have now: to find what is left
// behind.
size_t CountEventHandlers();

}  // namespace tidewheel::net
