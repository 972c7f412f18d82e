#include "net/install_net.h"

#include "net/action_cable_manager.h"
#include "net/confirm_info_data_source.h"
#include "net/event_queue_http_client.h"
#include "net/game_remote_api.h"
#include "net/game_remote_api_other.h"
#include "net/server_settings.h"
#include "net/server_time_event_registrant.h"
#include "net/system_status_view.h"
#include "net/user_api.h"

namespace tidewheel::net {

void InstallNet(Container& app) {
  app.Bind<EventHandleMethodMap>();
  app.Bind<EventQueueRunner>().As<IEventQueueRunner>();
  app.Bind<SystemStatus>();
  app.Bind<EventQueueHttpClient>().As<IEventQueueHttpClient>();
  app.Bind<ServerTimeEventRegistrant>().AtStart();

  app.Bind<ServerSettings>();
  app.Bind<Decryptor>();
  app.BindValue(SessionLimits()).IfMissing();
  app.Bind<GameRemoteApi>().As<IGameRemoteApi>();
  app.Bind<GameRemoteApiOther>().As<IGameRemoteApiOther>();
  app.Bind<UserApi>().As<IUserApi>();
  app.Bind<ConfirmInfoDataSource>();
}

void InstallActionCable(Container& app) {
  app.Bind<Consumer>();
  app.Bind<ActionCableManager>();
}

void AddNetTypes(Types& types) { types.Add<SystemStatusView>(); }

}  // namespace tidewheel::net
