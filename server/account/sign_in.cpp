#include "server/account/accounts.h"
#include "server/account/logins.h"
#include "server/account/people.h"
#include "server/account/player.h"
#include "server/base/events.h"
#include "server/base/features.h"
#include "server/games/game_sessions.h"
#include "server/lobby/lobby.h"
#include "server/social/written.h"
#include "server/store/vip.h"

namespace tidewheel::server {
namespace {

constexpr int longestAddress = 254;

// Whoever has it opens the device's account. One of 32 digits was once made of what everybody on the machine
// can read: it opens nothing.
std::string DeviceIdIn(const Call& call) {
  const std::string id = call.fields["device_id"].Text();
  const bool isNoSecret = id.size() == 32 && id.find_first_not_of("0123456789abcdefABCDEF") == id.npos;
  if (id.empty() || isNoSecret) throw Refusal(422, "the device has no id of its own");
  return id;
}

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
Answer Welcome(Casino& casino, const Call& call, const std::string& way) {
  const PlayerId before = OpenOnDevice(casino, call.fields["device_id"].Text(), way);
  casino.Shared("signed_in_last").Set("player", casino.player);
  const Json events = EndVisit(casino, call, before);
  casino.features.Tell(Moment::signingIn, casino, {.events = events});
  events.Append(Event("sync_server_time", Json::Object({{"time", casino.Now()}})));
  events.Append(Event("sync_self_profile", casino.Kept("player")["profile"]));
  events.Append(BalanceEvent(casino, "sync_balance_values"));
  events.Append(Event("sync_level_values", LevelValues(casino)));
  events.Append(VipEvent(casino));
  events.Append(InventoryEvent(casino));
  events.Append(Event("sync_currency_config", casino.data["settings"]["currency"]));
  events.Append(BlockListEvent(casino));
  events.Append(Event("sync_game_common_config", casino.data["settings"]["slots"]));
  events.Append(Resources(casino));
  events.Append(Event("sync_all_items_data", Json::Object({{"items", casino.data["items"]}})));
  events.Append(Event("set_bundle_url", Json::Object({{"url", casino.url + "/content/"}, {"cn_url", ""}})));
  events.Append(Event("download_specific_resources", Json::Object({{"name", MakeLobbyContent(casino)}})));
  casino.features.Tell(Moment::signedIn, casino, {.events = events});
  events.Append(Event("render_scene_lobby", MakeLobby(casino)));
  events.Append(ConnectCable(casino));  // what he hears from now on waits for the lobby
  events.Append(SubscribePlayer());
  events.Append(Event("load_scene", Json::Object({{"scene", "Lobby"}})));
  casino.features.Tell(Moment::inLobby, casino, {.events = events});
  Answer answer(Json::Object({{"events", events}}));
  answer.key = GiveKey(casino, Door::api);
  return answer;
}

void NoteAccount(const Json& profile, const Call& call) {
  static constexpr std::pair<const char*, const char*> types[] = {{"device", "DeviceUser"},
                                                                  {"facebook", "FbUser"},
                                                                  {"apple", "AppleUser"},
                                                                  {"wechat", "WeChatUser"},
                                                                  {"email", "EmailUser"}};
  for (auto [type, user] : types) {
    if (call.fields["type"] == Json(type)) profile.Set("user_type", user);
  }
  if (!call.fields["email"].IsNone()) profile.Set("email", Written(call, "email", 0, longestAddress));
  if (!call.fields["locale"].IsNone()) profile.Set("locale", WrittenLocale(call));
}

// Only a tester's new device is asked to sign up; any other has an account at once.
Answer SignIn(Casino& casino, const Call& call) {
  const std::string device = DeviceIdIn(call);
  if (device.starts_with("test_") && OwnerOfDevice(casino, device) == nobody) {
    return Events({Resources(casino), Event("render_sign_up")});
  }
  const Admission admission = Admit(casino, call);
  if (!admission.fault.empty()) {
    Answer refusal = Events({ErrorEvent(admission.fault)});
    refusal.status = 403;
    return refusal;
  }
  Casino& his = casino.As(admission.player);
  NoteAccount(his.Kept("player")["profile"], call);
  return Welcome(his, call, admission.way);
}

Answer SignUp(Casino& casino, const Call& call) {
  const std::string device = DeviceIdIn(call);
  Casino& his = AdmitDevice(casino, device);
  his.Kept("player")["profile"].Set("avatar", ChosenAvatar(casino, call));
  return Welcome(his, call, DevicePart(device));
}

}  // namespace

void AddSignIn(Features& features) {
  features.On(Moment::refused, [](Casino& casino, const Occasion& occasion) {
    WithHoldings(casino, Json::Object({{"events", occasion.events}}));
  });
  features.On(Moment::listening, [](Casino& casino, const Occasion& occasion) {
    WithHoldings(casino, Json::Object({{"events", occasion.events}}));
    occasion.events.Append(VipEvent(casino));
  });
  // {"on": "balance"}: he hears what he has, whatever he does.
  features.Add("script balance", [](Casino& casino, const Call&) {
    casino.Push(casino.player, BalanceEvent(casino));
    return Json::Object();
  });
  features.AddOpen("GET session", GetServers);
  features.AddOpen("POST session", SignIn);
  features.AddOpen("POST users", SignUp);
}

}  // namespace tidewheel::server
