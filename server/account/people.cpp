#include "server/account/people.h"

#include <sstream>
#include <tuple>
#include <utility>

#include "engine/json/record.h"
#include "server/account/accounts.h"
#include "server/account/player.h"
#include "server/base/events.h"
#include "server/base/features.h"
#include "server/social/written.h"

namespace tidewheel::server {
namespace {

void OpenAccountsOfTheHouse(Casino& casino, const Occasion&) {
  for (Json person : casino.data["people"]["players"]) {
    if (IsPlayer(casino, person["id"].Integer())) continue;
    const Json profile =
        Pick(person, {"id", "uuid", "avatar", "nickname", "nationality", "gender", "slogan"});
    const Json player = OpenAccount(casino, profile).Kept("player");
    player.Set("balance", Pick(person, {"coin", "gem", "box", "chip"}));
    player["level"].Set("level", person["level"]);
    player["vip"].Set("vip_level", person["vip_level"]);
  }
}

Json GetUser(Casino& casino, const Call& call) {
  const std::string id = call.Part(1);
  if (const PlayerId user = std::atoll(id.c_str()); IsPlayer(casino, user)) {
    return Events({Event("set_user_profile", PublicProfile(casino.As(user)))});
  }
  if (Json service = FindBy(casino.data["people"]["customer_service"], "id", id); !service.IsNone()) {
    return Events({Event("set_customer_service_profile", service)});
  }
  return Events({ErrorEvent("no_such_player")});
}

// Those that there are of "[u1,u2]", the player himself among them.
Json GetBriefInfos(Casino& casino, const Call& call) {
  std::string uuids = call.Field("uuids");
  std::erase_if(uuids, [](char c) { return c == '[' || c == ']'; });
  std::istringstream list(uuids);
  Json found = Json::Array();
  for (std::string uuid; std::getline(list, uuid, ',');) {
    const PlayerId user = PlayerWithUuid(casino, uuid);
    if (user == nobody) continue;
    const Json info = BriefInfo(casino.As(user));
    info.Set("gender", casino.As(user).Kept("player")["profile"]["gender"]);
    found.Append(info);
  }
  return found;
}

std::string WithoutBlanksAround(std::string_view text) {
  constexpr std::string_view blanks[] = {" ", "\t", "\r", "\n", "\u3000"};
  for (size_t before = text.size() + 1; std::exchange(before, text.size()) != text.size();) {
    for (std::string_view blank : blanks) {
      if (text.starts_with(blank)) text.remove_prefix(blank.size());
      if (text.ends_with(blank)) text.remove_suffix(blank.size());
    }
  }
  return std::string(text);
}

Json UpdateProfile(Casino& casino, const Call& call) {
  Json profile = casino.Kept("player")["profile"];
  if (call.Part(1) != profile["id"].Text()) throw Refusal(403, "this is not your profile");
  const Json fields = call.fields, before = BriefInfo(casino);
  for (auto [field, least, most] : {std::tuple("nickname", 2, 30), {"slogan", 0, 40}}) {
    if (fields[field].IsNone()) continue;
    const std::string text = WithoutBlanksAround(fields[field].Text());
    CheckLength(text, field, least, most);
    profile.Set(field, text);
  }
  if (!fields["avatar"].IsNone()) profile.Set("avatar", ChosenAvatar(casino, call));
  const Json events = Json::Array();
  if (!fields["locale"].IsNone()) {
    profile.Set("locale", WrittenLocale(call));
    casino.features.Tell(Moment::reworded, casino, {.events = events});
  }
  events.Append(Event("sync_self_profile", profile));
  if (const Json now = BriefInfo(casino); now != before) {
    // To all, for games keep what GetBriefInfos has told them.
    casino.PushToAll(Event("update_brief_user_infos", Json::Object({{"infos", Json::Array({now})}})));
    casino.features.Tell(Moment::renamed, casino, {});
  }
  return Json::Object({{"events", events}});
}

Json BlockList(Casino& casino) { return ListIn(casino.Kept("blocked"), "list"); }

// Who has blocked him already, or no longer does, may never have heard: he is told whom he blocks.
Json Block(Casino& casino, const Call& call) {
  Json user = Pick(BriefInfo(FindPlayer(casino, call.Part(1))), {"id", "nickname", "avatar", "nationality"});
  Json list = BlockList(casino);
  if (!FindBy(list, "id", call.Part(1)).IsNone()) return Events({BlockListEvent(casino)});
  list.Append(user);
  return Events({Event("add_blocked_user", user)});
}

Json CancelBlock(Casino& casino, const Call& call) {
  Json list = BlockList(casino), user = FindBy(list, "id", call.Part(1));
  if (user.IsNone()) return Events({BlockListEvent(casino)});
  list.RemoveElement(user);
  return Events({Event("remove_blocked_user", Json::Object({{"id", user["id"]}}))});
}

Json Report(Casino& casino, const Call& call) {
  FindPlayer(casino, call.Part(1));
  call.Field("content");
  return Events({Event("report_ok")});
}

// His code is the content's; for all but the first player, with his id behind it.
Json GetRedemptions(Casino& casino, const Call&) {
  const Json info = casino.data["people"]["redemption"].Copy();
  std::string text = info["redeem_code"].Text();
  if (Json(casino.player) != casino.data["player"]["profile"]["id"]) text += std::to_string(casino.player);
  casino.Shared("redeem_codes/" + text.substr(text.rfind('=') + 1)).Set("player", casino.player);
  info.Set("redeem_code", text);
  info.Set("redemption_count", FromJson<int>(casino.Kept("own_code")["redeemed"]));
  return Events({Event("sync_redemption_info", info)});
}

Json Redeem(Casino& casino, const Call& call) {
  const Json answer = RedeemCodeOfPlayer(casino, TypedCode(call, "code"));
  return answer.IsNone() ? Events({ErrorEvent("Dialog/invalid_qr_code")}) : answer;
}

Json Comment(Casino& casino, const Call& call) {
  for (const char* field : {"recipient_id", "star", "content"}) call.Field(field);
  return Events({});
}

}  // namespace

Json BriefInfo(Casino& casino) {
  const Json player = casino.Kept("player");
  const Json brief = Pick(player["profile"], {"uuid", "id", "avatar", "nickname", "nationality"});
  brief.Set("vip_level", player["vip"]["vip_level"]);
  return brief;
}

Json PublicProfile(Casino& casino) {
  const Json player = casino.Kept("player"), profile = BriefInfo(casino);
  for (const char* each : {"gender", "slogan"}) profile.Set(each, player["profile"][each].Text());
  profile.Set("level", player["level"]["level"]);
  SetAll(profile, Belongings(casino));
  casino.features.Tell(Moment::shown, casino, {.about = profile});
  return profile;
}

std::string ChosenAvatar(Casino& casino, const Call& call) {
  const std::string avatar = call.Field("avatar");
  for (Json offered : casino.data["people"]["avatars"]) {
    if (offered == Json(avatar)) return avatar;
  }
  throw Refusal(422, "there is no such avatar");
}

Json RedeemCodeOfPlayer(Casino& casino, const std::string& code) {
  Json owner = FindBy(casino.data["people"]["players"], "redeem_code", code)["id"];
  if (owner.IsNone()) owner = casino.Shared("redeem_codes/" + code)["player"];
  if (code.empty() || owner.IsNone() || owner == Json(casino.player)) return {};
  if (casino.Kept("redeemed")[code].IsNone())
    Raise(casino.As(owner.Integer()).Kept("own_code"), "redeemed", 1);
  return AwardOnce(casino, "redeemed", code, casino.data["people"]["redemption"]["assets"]);
}

Json BlockListEvent(Casino& casino) {
  return Event("sync_block_list", Json::Object({{"list", BlockList(casino)}}));
}

bool HasBlocked(Casino& casino, PlayerId other) {
  return !FindBy(casino.Kept("blocked")["list"], "id", std::to_string(other)).IsNone();
}

std::vector<PlayerId> Hearers(Casino& casino, PlayerId speaker, std::vector<PlayerId> among) {
  std::erase_if(among, [&](PlayerId each) { return HasBlocked(casino.As(each), speaker); });
  return among;
}

void AddPeople(Features& features) {
  features.On(Moment::start, OpenAccountsOfTheHouse);
  features.Add("GET users/brief_info", GetBriefInfos);
  features.Add("GET users/*", GetUser);
  features.Add("PUT users/*", UpdateProfile);
  features.Add("POST users/*/block", Block);
  features.Add("DELETE users/*/cancel_block", CancelBlock);
  features.Add("POST users/*/report", Report);
  features.Add("GET redemptions", GetRedemptions);
  features.Add("POST redemptions", Redeem);
  features.Add("POST comments", Comment);
}

}  // namespace tidewheel::server
