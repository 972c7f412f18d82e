#include "net/install_net.h"

#include "net/calls/event_queue_http_client.h"
#include "net/calls/system_status_view.h"
#include "net/calls/user_api.h"
#include "net/channel/action_cable_manager.h"
#include "net/events/server_time_event_registrant.h"
#include "net/server_settings.h"
#include "net/session/confirm_info_data_source.h"
#include "net/session/game_remote_api.h"
#include "net/session/game_remote_api_other.h"

namespace tidewheel::net {

void InstallNet(Container& app) {
  app.Bind<EventHandleMethodMap>();
  app.Bind<EventQueueRunner>();
  app.Bind<SystemStatus>();
  app.Bind<EventQueueHttpClient>();
  app.Bind<ServerTimeEventRegistrant>().AtStart();

  app.Bind<ServerSettings>();
  app.Bind<Decryptor>();
  app.BindValue(SessionLimits()).IfMissing();
  app.Bind<GameRemoteApi>().As<IGameRemoteApi>();
  app.Bind<GameRemoteApiOther>().As<IGameRemoteApiOther>();
  app.Bind<UserApi>();
  app.Bind<ConfirmInfoDataSource>();
}

void InstallActionCable(Container& app) {
  app.Bind<Consumer>();
  app.Bind<ActionCableManager>();
}

void AddNetTypes(Types& types) { types.Add<SystemStatusView>(); }

}  // namespace tidewheel::net
