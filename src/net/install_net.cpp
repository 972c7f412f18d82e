#include "net/install_net.h"

#include "net/event_queue_http_client.h"
#include "net/server_time_event_registrant.h"
#include "net/system_status_view.h"

namespace tidewheel::net {

void InstallNet(Container& app) {
  app.Bind<EventHandleMethodMap>();
  app.Bind<EventQueueRunner>().As<IEventQueueRunner>();
  app.Bind<SystemStatus>();
  app.Bind<EventQueueHttpClient>().As<IEventQueueHttpClient>();
  app.Bind<ServerTimeEventRegistrant>().AtStart();
}

void AddNetTypes(Types& types) { types.Add<SystemStatusView>(); }

}  // namespace tidewheel::net
