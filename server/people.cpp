/*
 * Answers the calls about people: profiles, blocking, reports, codes, comments and transfers.
 * Other players come from the content, while the player's own profile, block list and balance are
 * kept and change. Find looks somebody up by one member, and FindPlayer makes a refusal of it when
 * there is none. The handlers check first and change afterwards, and tell the client of changes by
 * events.
 */
#include "server/people.h"

#include <sstream>

#include "engine/json/record.h"
#include "server/calls.h"
#include "server/events.h"
#include "server/player.h"

namespace tidewheel::server {
namespace {

Json Pick(const Json& from, std::initializer_list<std::string_view> names) {
  Json picked = Json::Object();
  for (std::string_view name : names) picked.Set(name, from[name]);
  return picked;
}

// The one whose `member` is this; none when there is none.
Json Find(const Json& people, std::string_view member, const std::string& value) {
  for (Json person : people) {
    if (person[member].Text() == value) return person;
  }
  return {};
}

// Another player. Refuses the call when there is none.
Json FindPlayer(const Casino& casino, const std::string& id) {
  Json player = Find(casino.data["people"]["players"], "id", id);
  if (player.IsNone()) throw Refusal(404, "there is no player " + id);
  return player;
}

// One id may belong to a player or to the customer service; players are looked through first, and
// each kind has its own event. An unknown id gets an error event here, not a refusal.
Json GetUser(Casino& casino, const Call& call) {
  const std::string id = call.Part(1);
  if (Json user = Find(casino.data["people"]["players"], "id", id); !user.IsNone()) {
    return Events({Event("set_user_profile", user)});
  }
  if (Json service = Find(casino.data["people"]["customer_service"], "id", id); !service.IsNone()) {
    return Events({Event("set_customer_service_profile", service)});
  }
  return Events({ErrorEvent("no_such_player")});
}

// Those that there are of "[u1,u2]", the player himself among them.
Json GetBriefInfos(Casino& casino, const Call& call) {
  std::string uuids = call.Field("uuids");
  // Without the brackets, the list can be split at the commas. The answer keeps the order asked
  // for, leaves out unknown ones and repeats those that are asked for twice. Blanks aren't
  // trimmed, so "u1, u2" doesn't find u2.
  std::erase_if(uuids, [](char c) { return c == '[' || c == ']'; });
  std::istringstream list(uuids);
  Json found = Json::Array(), self = casino.Kept("player")["profile"];
  for (std::string uuid; std::getline(list, uuid, ',');) {
    Json user = self["uuid"].Text() == uuid ? self : Find(casino.data["people"]["players"], "uuid", uuid);
    if (!user.IsNone()) found.Append(Pick(user, {"uuid", "id", "avatar", "nickname", "nationality"}));
  }
  return found;
}

// Takes over the four members below and ignores other fields, so that a call can't change the id
// or the uuid. A field that isn't sent keeps its value.
Json UpdateProfile(Casino& casino, const Call& call) {
  Json profile = casino.Kept("player")["profile"];
  if (call.Part(1) != profile["id"].Text()) throw Refusal(403, "this is not your profile");
  for (const char* field : {"nickname", "slogan", "avatar", "locale"}) {
    if (Json value = call.fields[field]; !value.IsNone()) profile.Set(field, value);
  }
  return Events({Event("sync_self_profile", profile)});
}

// What is kept is a short copy of the player. Blocking him again changes nothing and brings no
// event, so the client doesn't list him twice.
Json Block(Casino& casino, const Call& call) {
  Json user = Pick(FindPlayer(casino, call.Part(1)), {"id", "nickname", "avatar", "nationality"});
  Json list = BlockList(casino);
  if (!Find(list, "id", call.Part(1)).IsNone()) return Events({});
  list.Append(user);
  return Events({Event("add_blocked_user", user)});
}

Json CancelBlock(Casino& casino, const Call& call) {
  // He is sought in the block list and not among the players, so one who has left the content can
  // still be unblocked.
  Json list = BlockList(casino), user = Find(list, "id", call.Part(1));
  if (user.IsNone()) return Events({});
  list.RemoveElement(user);
  return Events({Event("remove_blocked_user", Json::Object({{"id", user["id"]}}))});
}

Json Report(Casino& casino, const Call& call) {
  // The player is looked up for the refusal alone; nothing of the report is kept.
  FindPlayer(casino, call.Part(1));
  call.Field("content");
  return Events({Event("report_ok")});
}

Json GetRedemptions(Casino& casino, const Call&) {
  return Events({Event("sync_redemption_info", casino.data["people"]["redemption"])});
}

// Each code of another player once.
Json Redeem(Casino& casino, const Call& call) {
  const std::string code = call.Field("code");
  const Json award = casino.data["people"]["redemption"]["assets"];
  // The order matters: AwardOnce isn't reached with an unknown code, so nothing is noted for it.
  // An unknown code and a used one get the same error.
  if (Find(casino.data["people"]["players"], "redeem_code", code).IsNone() ||
      !AwardOnce(casino, "redeemed", code, award)) {
    return Events({ErrorEvent("Dialog/invalid_qr_code")});
  }
  return Events({Event("change_balance", award)});
}

Json Comment(Casino& casino, const Call& call) {
  for (const char* field : {"recipient_id", "star", "content"}) call.Field(field);
  return Events({});
}

Json Transfer(Casino& casino, const Call& call) {
  FindPlayer(casino, call.Field("to_id"));
  // When both are sent, the coins count and the gems are ignored. The field is called "gems", but
  // the currency "gem".
  const bool isCoin = !call.fields["coin"].IsNone();
  const auto amount = FromJson<int64_t>(call.Field(isCoin ? "coin" : "gems"));
  // A negative amount would turn the subtraction below into a gain.
  if (amount <= 0) throw Refusal(422, "that can't be given");
  const char* currency = isCoin ? "coin" : "gem";
  CheckCanPay(casino, Json::Object({{currency, amount}}));
  // Giving 500 adds -500 to the balance, and the event carries the same -500, so that client and
  // server stay equal.
  Add(casino, currency, "transfers", -amount);
  return Events({Event("change_balance", Json::Object({{currency, -amount}}))});
}

}  // namespace

// The list is made at the first use. Callers get the kept list itself, not a copy: what Block
// appends and CancelBlock removes is thereby kept.
Json BlockList(Casino& casino) {
  Json blocked = casino.Kept("blocked");
  if (blocked["list"].IsNone()) blocked.Set("list", Json::Array());
  return blocked["list"];
}

void AddPeople(Calls& calls) {
  calls.Add("GET users/brief_info", GetBriefInfos);
  calls.Add("GET users/*", GetUser);
  calls.Add("PUT users/*", UpdateProfile);
  calls.Add("POST users/*/block", Block);
  calls.Add("DELETE users/*/cancel_block", CancelBlock);
  calls.Add("POST users/*/report", Report);
  calls.Add("GET redemptions", GetRedemptions);
  calls.Add("POST redemptions", Redeem);
  calls.Add("POST comments", Comment);
  calls.Add("POST transfers", Transfer);
}

}  // namespace tidewheel::server
