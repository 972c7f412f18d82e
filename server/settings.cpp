#include "server/calls.h"

namespace tidewheel::server {
namespace {

Json Answer(const Json& event) { return Json::Object({{"events", Json::Array({event})}}); }

// The game shows the text that it has for the term.
Json Error(const char* term) { return Answer(Event("error", Json::Object({{"msg", term}}))); }

Json ShowCustomerService(Casino& casino, const Call&) {
  return Answer(Event("customer_service_info", casino.data["customer_service"]));
}

// Each code counts once.
Json GetInviteReward(Casino& casino, const Call& call) {
  const std::string code = call.Field("invite_code");
  Json reward = casino.data["invite_rewards"][code], used = casino.Kept("used_invite_codes");
  if (reward.IsNone()) return Error("invite_code_unknown");
  if (!used[code].IsNone()) return Error("invite_code_used");
  used.Set(code, true);
  Json balance = casino.Kept("player")["balance"];
  for (auto [currency, amount] : reward.Members()) {
    balance.Set(currency, balance[currency].Integer() + amount.Integer());
  }
  return Answer(
      Event("change_assets", Json::Object({{"display", "account/received_assets"}, {"assets", reward}})));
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

Json ShowCode(Casino& casino, const Call&) {
  Json state = casino.data["migration"]["code"].Copy();
  for (auto [name, value] : CodeOf(casino).Members()) state.Set(name, value);
  return Answer(Event("sync_migration_code", state));
}

Json UnlockCode(Casino& casino, const Call& call) {
  Json terms = casino.data["migration"]["code"], own = CodeOf(casino), player = casino.Kept("player");
  if (!own["code"].IsNone()) return ShowCode(casino, call);  // he has paid, but the answer was lost
  int64_t left = player["balance"]["gem"].Integer() - terms["cost"].Integer();
  if (left < 0) throw Refusal(422, "not enough gems");
  player["balance"].Set("gem", left);
  own.Set("code",
          "TIDE-" + player["profile"]["id"].Text() + "-" + std::to_string(casino.NextId("migration_code")));
  own.Set("expired_at", casino.Now() + terms["effective_time"].Integer() * 3600);
  return ShowCode(casino, call);
}

// None when no account has the code.
Json AccountOf(Casino& casino, const Call& call) {
  return casino.data["migration"]["accounts"][call.Field("migration_code")];
}

Json ShowAccount(Casino& casino, const Call& call) {
  Json account = AccountOf(casino, call);
  if (account.IsNone()) return Error("migration_code_unknown");
  Json event = Event("render_migration_user", Json::Object({{"old_level", account["level"]}}));
  for (const char* each : {"id", "nickname", "avatar"}) {
    event.Set(std::string("old_") + each, account["profile"][each]);
  }
  for (const char* each : {"coin", "gem", "box"}) {
    event.Set(std::string("old_") + each, account["balance"][each]);
  }
  return Answer(event);
}

// From the next sign-in on, the player is that one. Nothing of the one before stays.
Json Migrate(Casino& casino, const Call& call) {
  Json account = AccountOf(casino, call);
  if (account.IsNone()) return Error("migration_code_unknown");
  for (const char* each : {"player", "sessions", "totals", "paid_games", "migration_code",
                           "used_invite_codes", "redeemed", "blocked"}) {
    for (Json part = casino.Kept(each); auto [name, value] : part.Copy().Members()) part.RemoveMember(name);
  }
  Json player = casino.Kept("player");
  player.Set("profile", account["profile"].Copy());
  player.Set("balance", account["balance"].Copy());
  player["level"].Set("level", account["level"]);
  return Answer(Event("migration_completed"));
}

}  // namespace

void AddSettings(Calls& calls) {
  calls.Add("GET customer_services", ShowCustomerService);
  calls.Add("PUT get_invite_reward", GetInviteReward);
  calls.Add("GET migration_codes/self_code", ShowCode);
  calls.Add("PUT migration_codes/unlock", UnlockCode);
  calls.Add("GET migration_codes/render_migration_user", ShowAccount);
  calls.Add("PUT migration_codes/active_migrate", Migrate);
}

}  // namespace tidewheel::server
