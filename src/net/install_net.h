#pragma once

namespace tidewheel {

class Container;
class Types;

namespace net {

// Binds the services of this folder in the app's container. They need an IWebClient, an INetwork and the
// core::ServerTime there, and report to an IAnalytics if there is one.
void InstallNet(Container& app);

// Lets scenes name the components of this folder.
void AddNetTypes(Types& types);

}  // namespace net
}  // namespace tidewheel
