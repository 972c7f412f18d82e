#include "server/calls.h"
#include "server/events.h"
#include "server/player.h"

namespace tidewheel::server {
namespace {

Json GetCustomerService(Casino& casino, const Call&) {
  return Events({Event("customer_service_info", casino.data["customer_service"])});
}

// Each code counts once.
Json RedeemInviteCode(Casino& casino, const Call& call) {
  const std::string code = call.Field("invite_code");
  const Json reward = casino.data["invite_rewards"][code];
  if (reward.IsNone()) return Events({ErrorEvent("invite_code_unknown")});
  if (!AwardOnce(casino, "used_invite_codes", code, reward)) return Events({ErrorEvent("invite_code_used")});
  return Events(
      {Event("change_assets", Json::Object({{"display", "account/received_assets"}, {"assets", reward}}))});
}

// The player's own code: {"code", "expired_at"}, empty when there is none that is still good.
Json CodeOf(Casino& casino) {
  Json own = casino.Kept("migration_code");
  if (!own["code"].IsNone() && own["expired_at"].Integer() <= casino.Now()) {
    own.RemoveMember("code");
    own.RemoveMember("expired_at");
  }
  return own;
}

Json GetCode(Casino& casino, const Call&) {
  Json state = casino.data["migration"]["code"].Copy();
  for (auto [name, value] : CodeOf(casino).Members()) state.Set(name, value);
  return Events({Event("sync_migration_code", state)});
}

Json UnlockCode(Casino& casino, const Call& call) {
  const Json terms = casino.data["migration"]["code"], own = CodeOf(casino);
  if (!own["code"].IsNone()) return GetCode(casino, call);  // he has paid, but the answer was lost
  const Json price = Json::Object({{"gem", terms["cost"]}});
  Pay(casino, price);
  const std::string id = casino.Kept("player")["profile"]["id"].Text();
  own.Set("code", "TIDE-" + id + "-" + std::to_string(casino.NextId("migration_code")));
  own.Set("expired_at", casino.Now() + terms["effective_time"].Integer() * 3600);
  return GetCode(casino, call);
}

// None when no account has the code.
Json AccountOf(Casino& casino, const Call& call) {
  return casino.data["migration"]["accounts"][call.Field("migration_code")];
}

Json GetAccount(Casino& casino, const Call& call) {
  Json account = AccountOf(casino, call);
  if (account.IsNone()) return Events({ErrorEvent("migration_code_unknown")});
  Json event = Event("render_migration_user", Json::Object({{"old_level", account["level"]}}));
  for (const char* each : {"id", "nickname", "avatar"}) {
    event.Set(std::string("old_") + each, account["profile"][each]);
  }
  for (const char* each : {"coin", "gem", "box"}) {
    event.Set(std::string("old_") + each, account["balance"][each]);
  }
  return Events({event});
}

// From the next sign-in on, the player is that one. Nothing of the one before stays.
Json Migrate(Casino& casino, const Call& call) {
  Json account = AccountOf(casino, call);
  if (account.IsNone()) return Events({ErrorEvent("migration_code_unknown")});
  for (const char* each : {"player", "sessions", "totals", "paid_games", "migration_code",
                           "used_invite_codes", "redeemed", "blocked"}) {
    for (Json part = casino.Kept(each); auto [name, value] : part.Copy().Members()) part.RemoveMember(name);
  }
  Json player = casino.Kept("player");
  player.Set("profile", account["profile"].Copy());
  player.Set("balance", account["balance"].Copy());
  player["level"].Set("level", account["level"]);
  return Events({Event("migration_completed")});
}

}  // namespace

void AddSettings(Calls& calls) {
  calls.Add("GET customer_services", GetCustomerService);
  calls.Add("PUT get_invite_reward", RedeemInviteCode);
  calls.Add("GET migration_codes/self_code", GetCode);
  calls.Add("PUT migration_codes/unlock", UnlockCode);
  calls.Add("GET migration_codes/render_migration_user", GetAccount);
  calls.Add("PUT migration_codes/active_migrate", Migrate);
}

}  // namespace tidewheel::server
