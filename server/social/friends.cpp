#include "server/social/friends.h"

#include <set>

#include "server/account/accounts.h"
#include "server/account/people.h"
#include "server/base/events.h"
#include "server/base/features.h"
#include "server/social/house_players.h"
#include "server/social/written.h"

namespace tidewheel::server {
namespace {

constexpr int longestRemark = 50;

Json FriendIds(Casino& casino) { return ListIn(casino.Kept("friends"), "ids"); }
// Both players have a request in their lists: {"id", "other", "remark", "status", "time"}.
Json Received(Casino& casino) { return ListIn(casino.Kept("friends"), "received"); }
Json Sent(Casino& casino) { return ListIn(casino.Kept("friends"), "sent"); }

Json PendingWith(const Json& requests, PlayerId other) {
  for (Json each : requests) {
    if (each["other"].Integer() == other && each["status"].Text() == "pending") return each;
  }
  return {};
}

Json FriendInfo(Casino& casino, const Json& id) {
  return Pick(PublicProfile(casino.As(id.Integer())), {"id", "avatar", "nickname", "nationality", "level"});
}

Json RequestInfo(Casino& casino, const Json& request) {
  Json info = Pick(request, {"id", "remark", "status", "time"});
  info.Set("friend_info", FriendInfo(casino, request["other"]));
  return info;
}

Json RequestEvent(Casino& casino, std::string_view type, const Json& request) {
  return Event(type, Json::Object({{"friend_request", RequestInfo(casino, request)}}));
}

Json InfosOf(Casino& casino, const Json& list, Json (*info)(Casino&, const Json&)) {
  Json infos = Json::Array();
  for (Json each : list) infos.Append(info(casino, each));
  return infos;
}

Json FriendsEvent(Casino& casino) {
  return Event("render_friends_list",
               Json::Object({{"friends", InfosOf(casino, FriendIds(casino), FriendInfo)}}));
}

Json RequestsEvent(Casino& casino, std::string_view type = "render_friend_requests") {
  return Event(type,
               Json::Object({{"received_friend_requests", InfosOf(casino, Received(casino), RequestInfo)},
                             {"sent_friend_requests", InfosOf(casino, Sent(casino), RequestInfo)}}));
}

void TellLists(Casino& casino) {
  casino.Push(casino.player, Json::Array({FriendsEvent(casino), RequestsEvent(casino)}));
}

// To all in whose lists he stands.
void TellNewName(Casino& casino, const Occasion&) {
  std::set<PlayerId> others;
  for (Json id : FriendIds(casino)) others.insert(id.Integer());
  for (const Json& requests : {Received(casino), Sent(casino)}) {
    for (Json each : requests) others.insert(each["other"].Integer());
  }
  for (PlayerId each : others) TellLists(casino.As(each));
}

Json GetFriendsInfo(Casino& casino, const Call&) {
  Json event = RequestsEvent(casino, "render_friends_info");
  event.Set("friends", FriendsEvent(casino)["friends"]);
  return Events({event});
}

Json SendFriendRequest(Casino& casino, const Call& call) {
  const PlayerId other = std::atoll(call.Field("user_id").c_str());
  if (!IsPlayer(casino, other)) throw Refusal(404, "there is no such player", ErrorEvent("no_such_player"));
  return Events({AskForFriendship(casino, other, Written(call, "remark", 0, longestRemark))});
}

Json Unfriend(Casino& casino, const Call& call) {
  const PlayerId other = call.Number("user_id");
  auto ended = [](PlayerId with) { return Event("delete_friend_ok", Json::Object({{"user_id", with}})); };
  if (FriendIds(casino).RemoveElement(other)) {
    FriendIds(casino.As(other)).RemoveElement(casino.player);
    casino.Push(other, ended(casino.player));
  }
  return Events({ended(other)});
}

}  // namespace

bool AreFriends(Casino& casino, PlayerId other) { return Holds(FriendIds(casino), other); }

bool HaveAsked(Casino& casino, PlayerId other) {
  const std::string id = std::to_string(other);
  return !FindBy(Received(casino), "other", id).IsNone() || !FindBy(Sent(casino), "other", id).IsNone();
}

bool HasBlock(Casino& casino, PlayerId other) {
  return HasBlocked(casino, other) ||
         (IsPlayer(casino, other) && HasBlocked(casino.As(other), casino.player));
}

void CheckNotBlocked(Casino& casino, PlayerId other) {
  if (HasBlock(casino, other))
    throw Refusal(403, "one has blocked the other", ErrorEvent("messenger_blocked"));
}

Json AskForFriendship(Casino& casino, PlayerId other, const std::string& remark) {
  if (other == casino.player || AreFriends(casino, other)) {
    throw Refusal(422, "there is nothing to ask", ErrorEvent("friend_already"));
  }
  CheckNotBlocked(casino, other);
  if (Json his = PendingWith(Received(casino), other); !his.IsNone()) {
    const Json accepted = AnswerFriendRequest(casino, his["id"].Text(), true);
    casino.Push(casino.player, accepted);  // also when the answer is lost: he can't ask again
    return accepted;
  }
  Json request = PendingWith(Sent(casino), other);
  if (request.IsNone()) {
    request = Json::Object({{"id", casino.NextId("friend_requests")},
                            {"other", other},
                            {"remark", remark},
                            {"status", "pending"},
                            {"time", casino.Now()}});
    Sent(casino).Append(request);
    Json received = request.Copy();
    received.Set("other", casino.player);
    Received(casino.As(other)).Append(received);
    casino.Push(other, RequestEvent(casino, "__received_friend_request", received));
    LetTheHouseAccept(casino, other, request["id"]);
  }
  return RequestEvent(casino, "send_friend_request", request);
}

// The same answer again changes nothing, and is confirmed again.
Json AnswerFriendRequest(Casino& casino, const std::string& requestId, bool accepts) {
  const Json request = FindBy(Received(casino), "id", requestId);
  const char* answer = accepts ? "accepted" : "rejected";
  if (request["status"].Text() == "pending") {
    Casino& asker = casino.As(request["other"].Integer());
    request.Set("status", answer);
    FindBy(Sent(asker), "id", requestId).Set("status", answer);
    if (accepts) {
      CheckNotBlocked(casino, asker.player);
      FriendIds(casino).Append(asker.player);
      FriendIds(asker).Append(casino.player);
      LetTheHouseGreet(casino, asker.player);
    }
    TellLists(asker);
  }
  if (request["status"].Text() != answer)
    throw Refusal(404, "no such request waits", ErrorEvent("unknown_error"));
  return RequestEvent(casino, accepts ? "accept_friend_request" : "reject_friend_request", request);
}

void AddFriends(Features& features) {
  features.On(Moment::renamed, TellNewName);
  features.Add("GET account/friends_info", GetFriendsInfo);
  features.Add("GET friendships", [](Casino& casino, const Call&) { return Events({FriendsEvent(casino)}); });
  features.Add("DELETE friendships", Unfriend);
  features.Add("POST friend_requests", SendFriendRequest);
  for (bool accepts : {true, false}) {
    features.Add(accepts ? "PUT friend_requests/*/accept" : "PUT friend_requests/*/reject",
                 [accepts](Casino& casino, const Call& call) {
                   return Events({AnswerFriendRequest(casino, call.Part(1), accepts)});
                 });
  }
}

}  // namespace tidewheel::server
