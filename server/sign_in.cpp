#include "server/calls.h"
#include "server/game_sessions.h"
#include "server/lobby.h"

namespace tidewheel::server {
namespace {

Json ListServers(Casino& casino, const Call&) {
  Json server = casino.data["settings"]["server"].Copy();
  server.Set("url", casino.url);
  return Json::Object({{"servers", Json::Array({server})}});
}

Json SignIn(Casino& casino, const Call& call) {
  Json events = ConfirmPending(casino, call.fields["pending_confirm_infos"].Text());
  events.Append(Event("sync_server_time", Json::Object({{"time", casino.Now()}})));
  Json player = casino.Kept("player");
  events.Append(Event("sync_self_profile", player["profile"]));
  events.Append(Event("sync_balance_values", player["balance"]));
  events.Append(Event("sync_level_values", player["level"]));
  events.Append(Event("sync_self_vip_info", player["vip"]));
  events.Append(Event("sync_inventory_data", Json::Object({{"items", player["items"]}})));
  events.Append(Event("sync_currency_config", casino.data["settings"]["currency"]));
  std::string cable = "ws" + casino.url.substr(4) + "/cable";
  events.Append(Event("connect_cable", Json::Object({{"cable_url", cable}})));
  events.Append(Event("subscribe_channel", Json::Object({{"channel", "PlayerChannel"}})));
  events.Append(Event("sync_resources_data", Json::Object({{"data", MakeResources(casino)}})));
  events.Append(Event("sync_all_items_data", Json::Object({{"items", casino.data["items"]}})));
  events.Append(Event("render_scene_lobby", MakeLobby(casino)));
  events.Append(Event("load_scene", Json::Object({{"scene", "Lobby"}})));
  return Json::Object({{"events", events}});
}

}  // namespace

void AddSignIn(Calls& calls) {
  calls.Add("GET session", ListServers);
  calls.Add("POST session", SignIn);
}

}  // namespace tidewheel::server
