#pragma once

#include "engine/inject/container.h"

namespace tidewheel::net {

// Binds the services of this folder in the app's container. They need an IWebClient, an INetwork and the
// core::ServerTime there, and report to an IAnalytics if there is one.
void InstallNet(Container& app);

}  // namespace tidewheel::net
