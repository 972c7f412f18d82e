#include "server/calls.h"
#include "server/events.h"
#include "server/game_sessions.h"
#include "server/lobby.h"
#include "server/people.h"
#include "server/player.h"

namespace tidewheel::server {
namespace {

// Those of servers.json. One without an address is this server.
Json GetServers(Casino& casino, const Call&) {
  Json servers = casino.data["servers"].Copy();
  for (Json server : servers) {
    if (server["url"].IsNone()) server.Set("url", casino.url);
  }
  return Json::Object({{"servers", servers}});
}

Json Resources(Casino& casino) {
  return Event("sync_resources_data", Json::Object({{"data", MakeResources(casino)}}));
}

// What the player has, and the way into the lobby.
Json Welcome(Casino& casino, Json events) {
  events.Append(Event("sync_server_time", Json::Object({{"time", casino.Now()}})));
  Json player = casino.Kept("player");
  events.Append(Event("sync_self_profile", player["profile"]));
  events.Append(Event("sync_balance_values", player["balance"]));
  events.Append(Event("sync_level_values", LevelValues(casino)));
  events.Append(Event("sync_self_vip_info", player["vip"]));
  events.Append(Event("sync_inventory_data", Json::Object({{"items", player["items"]}})));
  events.Append(Event("sync_currency_config", casino.data["settings"]["currency"]));
  events.Append(Event("sync_block_list", Json::Object({{"list", BlockList(casino)}})));
  events.Append(Event("sync_game_common_config", casino.data["settings"]["slots"]));
  std::string cable = "ws" + casino.url.substr(4) + "/cable";
  events.Append(Event("connect_cable", Json::Object({{"cable_url", cable}})));
  events.Append(Event("subscribe_channel", Json::Object({{"channel", "PlayerChannel"}})));
  events.Append(Resources(casino));
  events.Append(Event("sync_all_items_data", Json::Object({{"items", casino.data["items"]}})));
  events.Append(Event("set_bundle_url", Json::Object({{"url", casino.url + "/content/"}, {"cn_url", ""}})));
  events.Append(Event("download_specific_resources", Json::Object({{"name", MakeLobbyContent(casino)}})));
  events.Append(Event("render_scene_lobby", MakeLobby(casino)));
  events.Append(Event("load_scene", Json::Object({{"scene", "Lobby"}})));
  return Json::Object({{"events", events}});
}

// However he signs in, he is the same player.
void NoteAccount(const Json& profile, const Call& call) {
  static constexpr std::pair<const char*, const char*> types[] = {{"device", "DeviceUser"},
                                                                  {"facebook", "FbUser"},
                                                                  {"apple", "AppleUser"},
                                                                  {"wechat", "WeChatUser"},
                                                                  {"email", "EmailUser"}};
  for (auto [type, user] : types) {
    if (call.fields["type"] == Json(type)) profile.Set("user_type", user);
  }
  if (!call.fields["email"].IsNone()) profile.Set("email", call.fields["email"]);
}

// There is one player. A tester's device, which is always new, signs him up again.
Json SignIn(Casino& casino, const Call& call) {
  if (call.fields["device_id"].Text().starts_with("test_")) {
    return Events({Resources(casino), Event("render_sign_up")});
  }
  NoteAccount(casino.Kept("player")["profile"], call);
  return Welcome(casino, ConfirmPending(casino, call.fields["pending_confirm_infos"].Text()));
}

Json SignUp(Casino& casino, const Call& call) {
  casino.Kept("player")["profile"].Set("avatar", call.Field("avatar"));
  return Welcome(casino, Json::Array());
}

}  // namespace

void AddSignIn(Calls& calls) {
  calls.Add("GET session", GetServers);
  calls.Add("POST session", SignIn);
  calls.Add("POST users", SignUp);
}

}  // namespace tidewheel::server
