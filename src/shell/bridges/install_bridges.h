#pragma once

namespace tidewheel {

class Container;
class Types;

namespace shell {

// Binds the services of this folder in the game's container. They need those of the shell, an ICurrentUser
// and an ICurrentUserBalance, and what a phone has (see simulated_phone.h). They report to an IAttributionSdk
// and an IAnalytics if there are any; without an IAdNetwork there are no ads.
void InstallBridges(Container& game);
// Binds the addresses of a game's web pages in the container of the game. They need its EnteredGame there.
void InstallGameWebPages(Container& game);

// Lets scenes name the components of this folder.
void AddBridgeTypes(Types& types);

}  // namespace shell
}  // namespace tidewheel
