#pragma once

namespace tidewheel {
class Container;
}

namespace tidewheel::legacy {

// Binds the EventBus and the SimpleMessageCenter in the game's container.
void InstallBus(Container& game);

}  // namespace tidewheel::legacy
