#pragma once

namespace tidewheel {
class Container;
class Types;
}  // namespace tidewheel

namespace tidewheel::social {

// Binds what keeps the broadcasts and the ticker's messages, whichever scene is there to show them.
void InstallBroadcasts(Container& game);

void AddBroadcastTypes(Types& types);

}  // namespace tidewheel::social
