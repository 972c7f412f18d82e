// The calls about conversations.

#include <algorithm>

#include "engine/json/record.h"
#include "server/account/accounts.h"
#include "server/base/events.h"
#include "server/base/features.h"
#include "server/social/conversations.h"
#include "server/social/friends.h"
#include "server/social/house_players.h"
#include "server/social/written.h"

namespace tidewheel::server {
namespace {

constexpr int longestMessage = 150, longestGroupName = 50;
constexpr size_t largestGroup = 100;

// With the latest messages of each.
Json ConversationsEvent(Casino& casino, std::string_view type, const std::vector<Json>& conversations) {
  const Json records = Json::Array(), messages = Json::Array();
  for (const Json& each : conversations) {
    records.Append(ConversationRecord(casino, each));
    AppendAll(messages, PageOfMessages(casino, each));
  }
  return Event(type, Json::Object({{"conversations", records}, {"messages", messages}}));
}

Json GroupEvent(std::string_view type, const Json& group, const Json& members = {}) {
  const Json event = Event(type, members);
  event.Set("conversation_id", group["id"]);
  return event;
}

// The player hears of it by his answer, the other members on their channels.
Json TellMembers(Casino& casino, const Json& group, const Json& event) {
  casino.Push(MembersOf(group, casino.player), event);
  return Events({event});
}

// That somebody has only meant to write to him is nothing that he hears of.
bool Knows(Casino& casino, const Json& conversation) {
  return conversation["type"].Text() != "personal" ||
         conversation["launcher_id"].Integer() == casino.player ||
         PageOfMessages(casino, conversation).Size() > 0;
}

// Its title, members and founder, as they are now. A group's members have its messages since they came in; a
// talk of two may have been hidden by a block, and is then new to his game.
void Show(Casino& casino, const Json& conversation) {
  for (const PlayerId member : MembersOf(conversation)) {
    if (!IsPlayer(casino, member) || !Knows(casino.As(member), conversation)) continue;
    const Json event = ConversationsEvent(casino.As(member), "render_conversations", {conversation});
    if (conversation["type"].Text() == "group") event.Set("messages", Json::Array());
    casino.Push(member, event);
  }
}

Json OwnGroup(Casino& casino, const Call& call) {
  Json group = OwnConversation(casino, call.Part(1));
  if (group["type"].Text() != "group") throw Refusal(422, "this is no group");
  return group;
}

// Each once.
std::vector<PlayerId> NamedUsers(const Call& call) {
  std::vector<PlayerId> users;
  try {
    ReadInto(users, Json::Parse(call.Field("user_ids")));
  } catch (const JsonError& error) {
    throw Refusal(422, std::string("user_ids: ") + error.what());
  }
  if (users.empty() || users.size() > largestGroup) throw Refusal(422, "too few or too many user_ids");
  for (PlayerId user : users) {
    if (std::ranges::count(users, user) > 1) throw Refusal(422, "somebody is named twice");
  }
  return users;
}

// Those of the call who aren't in the group yet come in, and are shown it.
Json Admit(Casino& casino, const Json& group, const Call& call) {
  std::vector<PlayerId> users = NamedUsers(call);
  std::erase_if(users, [&](PlayerId user) { return Holds(group["members"], user); });
  const Json joined = Json::Array();
  for (PlayerId user : users) {
    if (!IsPlayer(casino, user)) throw Refusal(404, "there is no such player", ErrorEvent("no_such_player"));
    CheckNotBlocked(casino, user);
    AddMember(casino, group, user);
    joined.Append(Participant(casino, user));
  }
  if (group["members"].Size() > largestGroup)
    throw Refusal(422, "too many", ErrorEvent("messenger_group_full"));
  for (PlayerId user : users)
    casino.Push(user, ConversationsEvent(casino.As(user), "render_conversations", {group}));
  return joined;
}

Json GetConversations(Casino& casino, const Call&) {
  std::vector<Json> shown;
  for (Json id : ListedConversations(casino)) {
    Json each = OwnConversation(casino, id.Text());
    if (Knows(casino, each)) shown.push_back(each);
  }
  return ListAnswer(casino, Events({ConversationsEvent(casino, "render_conversations", shown)}));
}

// That of a club or a room would end up in his list.
Json QueryConversation(Casino& casino, const Call& call) {
  const Json conversation = OwnConversation(casino, call.Part(1));
  if (!Holds(ListedConversations(casino), conversation["id"].Integer())) return Events({});
  return Events({ConversationsEvent(casino, "render_conversations", {conversation})});
}

Json BuildPersonal(Casino& casino, const Call& call) {
  const PlayerId other = call.Number("user_id");
  if (other == casino.player || Participant(casino, other).IsNone()) {
    throw Refusal(404, "there is no such player", ErrorEvent("no_such_player"));
  }
  CheckNotBlocked(casino, other);
  return Events(
      {ConversationsEvent(casino, "render_personal_conversation", {PersonalConversation(casino, other)})});
}

Json BuildGroup(Casino& casino, const Call& call) {
  const Json group = OpenConversation(casino, "group", {casino.player});
  Admit(casino, group, call);
  return Events({ConversationsEvent(casino, "render_launch_multi_chat_ok", {group})});
}

Json PostMessage(Casino& casino, const Call& call) {
  const Json conversation = OwnConversation(casino, call.Part(1));
  if (conversation["type"].Text() == "personal")
    CheckNotBlocked(casino, MembersOf(conversation, casino.player).at(0));
  LetTheHouseAnswer(casino, conversation);
  return Events(
      {WriteMessage(casino, conversation, casino.player, Written(call, "content", 1, longestMessage))});
}

Json GetOlderMessages(Casino& casino, const Call& call) {
  const Json page =
      PageOfMessages(casino, OwnConversation(casino, call.Part(1)), call.Number("specify_last_id"));
  return Events({Event("render_messages", Json::Object({{"messages", page}}))});
}

Json MarkRead(Casino& casino, const Call& call) {
  const Json marks = OwnConversation(casino, call.Part(1))["read_to"];
  const std::string player = std::to_string(casino.player);
  marks.Set(player, std::max(marks[player].Integer(), call.Number("read_to")));
  return Events({});
}

Json Invite(Casino& casino, const Call& call) {
  const Json group = OwnGroup(casino, call);
  const std::vector<PlayerId> before = MembersOf(group, casino.player);
  const Json event = GroupEvent("invite_user_to_chat_ok", group,
                                Json::Object({{"new_participants", Admit(casino, group, call)}}));
  casino.Push(before, event);
  Show(casino, group);
  return Events({event});
}

Json RemovedEvent(const Json& group, const std::vector<PlayerId>& users) {
  return GroupEvent("kick_multi_chat_ok", group, Json::Object({{"user_ids", ToJson(users)}}));
}

Json Kick(Casino& casino, const Call& call) {
  const Json group = OwnGroup(casino, call);
  const std::vector<PlayerId> users = NamedUsers(call);
  for (PlayerId user : users) {
    if (user == group["launcher_id"].Integer() || user == casino.player) {
      throw Refusal(403, "he can't be removed", ErrorEvent("messenger_founder_stays"));
    }
    if (Holds(group["members"], user)) casino.Push(user, GroupEvent("leave_multi_chat_ok", group));
    RemoveMember(casino, group, user);
  }
  const Json answer = TellMembers(casino, group, RemovedEvent(group, users));
  Show(casino, group);
  return answer;
}

// Who is out already is told so again, for he may never have heard.
Json ToldIfOut(Casino& casino, const Call& call) {
  if (Holds(casino.Shared("conversations/" + call.Part(1))["members"], casino.player)) return {};
  const int64_t id = std::atoll(call.Part(1).c_str());
  return Events({GroupEvent("leave_multi_chat_ok", Json::Object({{"id", id}}))});
}

Json LeaveGroup(Casino& casino, const Call& call) {
  if (Json answer = ToldIfOut(casino, call); !answer.IsNone()) return answer;
  const Json group = OwnGroup(casino, call), left = GroupEvent("leave_multi_chat_ok", group);
  RemoveMember(casino, group, casino.player);
  casino.Push(MembersOf(group), RemovedEvent(group, {casino.player}));
  Show(casino, group);
  if (group["members"].Size() == 0) CloseConversation(casino, group);
  return Events({left});
}

Json Dismiss(Casino& casino, const Call& call) {
  if (Json answer = ToldIfOut(casino, call); !answer.IsNone()) return answer;
  const Json group = OwnGroup(casino, call);
  if (group["launcher_id"].Integer() != casino.player) throw Refusal(403, "only its founder can end a group");
  const Json answer = TellMembers(casino, group, GroupEvent("leave_multi_chat_ok", group));
  CloseConversation(casino, group);
  return answer;
}

Json Rename(Casino& casino, const Call& call) {
  const Json group = OwnGroup(casino, call);
  group.Set("group_name", Written(call, "group_name", 0, longestGroupName));
  const Json answer = TellMembers(
      casino, group,
      GroupEvent("update_conversation_title", group, Json::Object({{"group_name", group["group_name"]}})));
  Show(casino, group);
  return answer;
}

void TellSensitiveWords(Casino& casino, const Occasion& occasion) {
  occasion.events.Append(Event(
      "sync_sensitive_words", Json::Object({{"sensitive_words", casino.data["social"]["sensitive_words"]}})));
}

}  // namespace

void AddChat(Features& features) {
  features.On(Moment::signedIn, TellSensitiveWords);
  features.On(Moment::renamed, [](Casino& casino, const Occasion&) {
    for (Json id : ListedConversations(casino)) Show(casino, OwnConversation(casino, id.Text()));
  });
  features.Add("GET conversations", GetConversations);
  features.Add("POST conversations", BuildGroup);
  features.Add("GET conversations/build", BuildPersonal);
  features.Add("GET conversations/*", QueryConversation);
  features.Add("PUT conversations/*", Rename);
  features.Add("DELETE conversations/*", Dismiss);
  features.Add("GET conversations/*/messages", GetOlderMessages);
  features.Add("POST conversations/*/messages", PostMessage);
  features.Add("PUT conversations/*/mark_read", MarkRead);
  features.Add("PUT conversations/*/invite", Invite);
  features.Add("PUT conversations/*/kick", Kick);
  features.Add("PUT conversations/*/leave", LeaveGroup);
}

}  // namespace tidewheel::server
