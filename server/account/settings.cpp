#include "server/account/accounts.h"
#include "server/account/people.h"
#include "server/account/player.h"
#include "server/base/events.h"
#include "server/base/features.h"
#include "server/social/written.h"

namespace tidewheel::server {
namespace {

int64_t EndOfCode(Casino& casino) {
  return casino.Now() + casino.data["migration"]["code"]["effective_time"].Integer() * 3600;
}

Json GetCustomerService(Casino& casino, const Call&) {
  return Events({Event("customer_service_info", casino.data["customer_service"])});
}

Json RedeemInviteCode(Casino& casino, const Call& call) {
  const std::string code = TypedCode(call, "invite_code");
  const Json reward = casino.data["invite_rewards"][code];
  if (!reward.IsNone()) return AwardOnce(casino, "used_invite_codes", code, reward);
  const Json answer = RedeemCodeOfPlayer(casino, code);
  return answer.IsNone() ? Events({ErrorEvent("invite_code_unknown")}) : answer;
}

// The player's own code: {"code", "expired_at"}, empty when there is none that is still good.
Json CodeOf(Casino& casino) {
  Json own = casino.Kept("migration_code");
  if (!own["code"].IsNone() && KeptTime(own, "expired_at", EndOfCode(casino)) <= casino.Now()) {
    own.RemoveMember("code");
    own.RemoveMember("expired_at");
  }
  return own;
}

Json GetCode(Casino& casino, const Call&) {
  Json state = casino.data["migration"]["code"].Copy();
  SetAll(state, CodeOf(casino));
  return Events({Event("sync_migration_code", state)});
}

Json UnlockCode(Casino& casino, const Call& call) {
  const Json terms = casino.data["migration"]["code"], own = CodeOf(casino);
  if (!own["code"].IsNone()) return WithHoldings(casino, GetCode(casino, call));
  const Json price = Json::Object({{"gem", terms["cost"]}});
  Pay(casino, price);
  own.Set("code", "TIDE-" + MakeSecret(6));
  casino.Shared("migration_codes/" + own["code"].Text()).Set("player", casino.player);
  own.Set("expired_at", EndOfCode(casino));
  return GetCode(casino, call);
}

// Another player whose code is still good, or one of migration.json; `nobody` when none has the code. Who has
// used one here knows it until he signs in anew, and no other.
PlayerId OwnerOfCode(Casino& casino, const std::string& code) {
  if (const Json moved = casino.Kept("account")["moved"]; !moved.IsNone())
    return moved["code"] == Json(code) ? moved["player"].Integer() : nobody;
  if (const Json owner = casino.Shared("migration_codes/" + code)["player"]; !owner.IsNone()) {
    const bool isGood = owner != casino.player && CodeOf(casino.As(owner.Integer()))["code"] == Json(code);
    return isGood ? owner.Integer() : nobody;
  }
  const Json sample = casino.data["migration"]["accounts"][code];
  if (sample.IsNone()) return nobody;
  const PlayerId id = sample["profile"]["id"].Integer();
  if (!casino.As(id).Kept("account")["at"].IsNone()) return nobody;  // somebody has used it
  if (!IsPlayer(casino, id)) {
    const Json player = OpenAccount(casino, sample["profile"]).Kept("player");
    player.Set("balance", sample["balance"].Copy());
    player["level"].Set("level", sample["level"]);
  }
  return id;
}

Json GetAccount(Casino& casino, const Call& call) {
  const PlayerId owner = OwnerOfCode(casino, TypedCode(call, "migration_code"));
  if (owner == nobody) return Events({ErrorEvent("migration_code_unknown")});
  const Json profile = PublicProfile(casino.As(owner)), event = Event("render_migration_user");
  for (const char* each : {"id", "nickname", "avatar", "level", "vip_level", "coin", "gem", "box"}) {
    event.Set(std::string("old_") + each, profile[each]);
  }
  return Events({event});
}

// From the next sign-in on, the player is that one. A code moves its account once; who has lost the answer
// gets it again.
Json Migrate(Casino& casino, const Call& call) {
  const std::string code = TypedCode(call, "migration_code");
  const PlayerId owner = OwnerOfCode(casino, code);
  if (owner == nobody) return Events({ErrorEvent("migration_code_unknown")});
  if (casino.Kept("account")["moved"].IsNone()) {
    HandOver(casino, casino.As(owner));
    casino.As(owner).Forget("migration_code");
    casino.Kept("account").Set("moved", Json::Object({{"code", code}, {"player", owner}}));
  }
  return Events({Event("migration_completed")});
}

}  // namespace

void AddSettings(Features& features) {
  features.Add("GET customer_services", GetCustomerService);
  features.Add("PUT get_invite_reward", RedeemInviteCode);
  features.Add("GET migration_codes/self_code", GetCode);
  features.Add("PUT migration_codes/unlock", UnlockCode);
  features.Add("GET migration_codes/render_migration_user", GetAccount);
  features.Add("PUT migration_codes/active_migrate", Migrate);
}

}  // namespace tidewheel::server
