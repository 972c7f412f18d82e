#pragma once

namespace tidewheel {
class Container;
class Types;
}  // namespace tidewheel

namespace tidewheel::social {

// Binds what sends and takes packages. Only a scene with a TransferRenderer shows those that come.
void InstallTransfers(Container& game);

void AddTransferTypes(Types& types);

}  // namespace tidewheel::social
