#include "server/social/conversations.h"

#include "engine/json/record.h"
#include "server/account/accounts.h"
#include "server/account/people.h"
#include "server/base/events.h"
#include "server/social/friends.h"

namespace tidewheel::server {
namespace {

constexpr size_t pageOfMessages = 20, keptMessages = 500;

std::string MessagesName(const Json& conversation) { return "messages/" + conversation["id"].Text(); }

Json MessagesOf(Casino& casino, const Json& conversation) {
  const Json messages = ListIn(casino.Shared(MessagesName(conversation)), "list");
  for (const Json& each : messages) KeptTime(each, "created_at", casino.Now());
  return messages;
}

bool IsListed(const Json& conversation) {
  return conversation["type"].Text() == "personal" || conversation["type"].Text() == "group";
}

}  // namespace

Json ListedConversations(Casino& casino) { return ListIn(casino.Kept("conversations"), "ids"); }

Json OpenConversation(Casino& casino, std::string_view type, const std::vector<PlayerId>& members) {
  const int64_t id = casino.NextId("conversations");
  const Json conversation = casino.Shared("conversations/" + std::to_string(id));
  conversation.Set("id", id);
  conversation.Set("type", type);
  conversation.Set("launcher_id", casino.player);
  conversation.Set("group_name", "");
  conversation.Set("updated_at", casino.Now());
  conversation.Set("members", Json::Array());
  conversation.Set("read_to", Json::Object());
  for (PlayerId member : members) AddMember(casino, conversation, member);
  return conversation;
}

Json PersonalConversation(Casino& casino, PlayerId other) {
  for (Json id : ListedConversations(casino)) {
    Json each = OwnConversation(casino, id.Text());
    if (each["type"].Text() == "personal" && Holds(each["members"], other)) return each;
  }
  return OpenConversation(casino, "personal", {casino.player, other});
}

Json OwnConversation(Casino& casino, const std::string& id) {
  Json conversation = casino.Shared("conversations/" + id);
  if (!Holds(conversation["members"], casino.player)) {
    throw Refusal(403, "you are not in this conversation", ErrorEvent("messenger_not_a_member"));
  }
  return conversation;
}

// What was said before he came doesn't wait for him.
void AddMember(Casino& casino, const Json& conversation, PlayerId member) {
  if (Holds(conversation["members"], member)) return;
  conversation["members"].Append(member);
  const Json messages = MessagesOf(casino, conversation);
  conversation["read_to"].Set(std::to_string(member),
                              messages.Size() ? messages[messages.Size() - 1]["id"] : Json(0));
  if (IsListed(conversation) && IsPlayer(casino, member))
    ListedConversations(casino.As(member)).Append(conversation["id"]);
}

void RemoveMember(Casino& casino, const Json& conversation, PlayerId member) {
  const Json members = conversation["members"];
  if (!members.RemoveElement(member)) return;
  conversation["read_to"].RemoveMember(std::to_string(member));
  if (conversation["launcher_id"].Integer() == member && members.Size() > 0)
    conversation.Set("launcher_id", members[size_t{0}]);
  if (IsPlayer(casino, member)) ListedConversations(casino.As(member)).RemoveElement(conversation["id"]);
}

std::vector<PlayerId> MembersOf(const Json& conversation, PlayerId but) {
  auto members = FromJson<std::vector<PlayerId>>(conversation["members"]);
  std::erase(members, but);
  return members;
}

Json Participant(Casino& casino, PlayerId id) {
  const Json person = IsPlayer(casino, id)
                          ? BriefInfo(casino.As(id))
                          : FindBy(casino.data["people"]["customer_service"], "id", std::to_string(id));
  return person.IsNone() ? person : Pick(person, {"id", "nickname", "avatar"});
}

Json ConversationRecord(Casino& casino, const Json& conversation) {
  KeptTime(conversation, "updated_at", casino.Now());
  const Json record = Pick(conversation, {"id", "type", "launcher_id", "group_name", "updated_at"});
  record.Set("read_to", conversation["read_to"][std::to_string(casino.player)]);
  for (PlayerId member : MembersOf(conversation))
    ListIn(record, "participants").Append(Participant(casino, member));
  return record;
}

Json PageOfMessages(Casino& casino, const Json& conversation, int64_t beforeId) {
  const Json all = MessagesOf(casino, conversation), page = Json::Array();
  for (size_t i = all.Size(); i-- > 0 && page.Size() < pageOfMessages;) {
    if (all[i]["id"].Integer() < beforeId && !HasBlocked(casino, all[i]["sender_id"].Integer()))
      page.Insert(0, all[i].Copy());
  }
  return page;
}

Json WriteMessage(Casino& casino, const Json& conversation, PlayerId sender, const std::string& content) {
  const Json message = Participant(casino, sender), all = MessagesOf(casino, conversation);
  message.Set("id", casino.NextId("messages"));
  message.Set("conversation_id", conversation["id"]);
  message.Set("sender_id", sender);
  message.Set("created_at", casino.Now());
  message.Set("content", content);
  all.Append(message);
  KeepLast(all, keptMessages);
  conversation.Set("updated_at", casino.Now());

  const bool isPersonal = conversation["type"].Text() == "personal";
  const Json event =
      Event(isPersonal ? "receive_personal_chat_message" : "receive_public_chat_message", message);
  casino.Push(Hearers(casino, sender, MembersOf(conversation, sender)), event);
  return event;
}

void CloseConversation(Casino& casino, const Json& conversation) {
  for (PlayerId member : MembersOf(conversation)) RemoveMember(casino, conversation, member);
  casino.ForgetShared(MessagesName(conversation));
  casino.ForgetShared("conversations/" + conversation["id"].Text());
}

}  // namespace tidewheel::server
