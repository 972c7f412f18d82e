#include "net/install_net.h"

#include "net/event_queue_http_client.h"
#include "net/server_time_event_registrant.h"

namespace tidewheel::net {

void InstallNet(Container& app) {
  app.Bind<EventHandleMethodMap>();
  app.Bind<EventQueueRunner>().As<IEventQueueRunner>();
  app.Bind<SystemStatus>();
  app.Bind<EventQueueHttpClient>().As<IEventQueueHttpClient>();
  app.Bind<ServerTimeEventRegistrant>().AtStart();
}

}  // namespace tidewheel::net
