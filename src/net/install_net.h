#pragma once

namespace tidewheel {

class Container;
class Types;

namespace net {

// Binds the services of this folder in the app's container. They need an IWebClient, an INetwork and the
// Preferences there, and these settings: ServerSettings::Values, CipherKeys and GameApiVersion. They report
// to an IAnalytics if there is one.
void InstallNet(Container& app);

// Binds the connection to the server's channels in the app's container. It needs an IWebSocket, an
// ICurrentUser and the ActionCableManager::Settings there. Games with several players bind an
// ActionCableGameClient.
void InstallActionCable(Container& app);

// Lets scenes name the components of this folder.
void AddNetTypes(Types& types);

}  // namespace net
}  // namespace tidewheel
