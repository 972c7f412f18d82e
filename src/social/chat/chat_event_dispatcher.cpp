/*
 * Routes events by conversation id to the chat registered for it. Messages for an id without a
 * living chat start a query for that conversation; once it has been registered, its latest page is
 * fetched. _askedFor holds the ids already asked for, so that a burst of messages makes one query.
 */
#include "social/chat/chat_event_dispatcher.h"

namespace tidewheel::social {
namespace {

struct ChatChange {
  int64_t conversation_id = 0;
  ChatParticipants new_participants;
  std::vector<int64_t> user_ids;
  std::string group_name;

  BOOST_DESCRIBE_CLASS(ChatChange, (), (conversation_id, new_participants, user_ids, group_name), (), ())
};

}  // namespace

ChatEventDispatcher::ChatEventDispatcher(net::EventHandleMethodMap& events, ChatService& service)
    : _service(service) {
  auto page = [this](const Json& event) {
    for (auto& [chatId, messages] : ReadMessagesByChat(event["messages"]))
      Deliver(chatId, std::move(messages));
  };
  auto single = [this](const Json& event) {
    SharedMessage message = ReadMessage(event);
    const Chat* chat = Find(message->ChatId);
    // If the latest page reached 50 and the oldest message here is 31, a late 25 is left for
    // paging back, while 35 is delivered.
    if (!chat || !chat->WouldLeaveGap(*message)) Deliver(message->ChatId, {message});
  };
  events.Register("render_messages", {*this, page});
  events.Register("receive_personal_chat_message", {*this, single});
  events.Register("receive_public_chat_message", {*this, single});

  auto onChange = [&](const char* type, void (*apply)(Chat&, const ChatChange&)) {
    events.Register(type, {*this, [this, apply](const ChatChange& change) {
                             if (Chat* chat = Find(change.conversation_id)) apply(*chat, change);
                           }});
  };
  onChange("invite_user_to_chat_ok",
           [](Chat& chat, const ChatChange& change) { chat.HandleAddParticipants(change.new_participants); });
  onChange("kick_multi_chat_ok",
           [](Chat& chat, const ChatChange& change) { chat.HandleKickUsers(change.user_ids); });
  onChange("update_conversation_title",
           [](Chat& chat, const ChatChange& change) { chat.UpdateTitle(change.group_name); });
}

void ChatEventDispatcher::Register(Chat& chat) {
  std::erase_if(_chats, [](const auto& entry) { return !entry.second; });
  _chats[chat.ChatId()] = chat;
  // Lets the conversation be asked for again should this object go later.
  _askedFor.erase(chat.ChatId());
}

Chat* ChatEventDispatcher::Find(int64_t chatId) const {
  auto found = _chats.find(chatId);
  return found == _chats.end() ? nullptr : found->second.Get();
}

void ChatEventDispatcher::Deliver(int64_t chatId, std::vector<SharedMessage> messages) {
  if (Chat* chat = Find(chatId)) return chat->SyncMessages(std::move(messages));
  // The messages themselves are dropped here; FetchLatest brings them once the chat exists.
  AskForAsync(chatId).Forget();
}

Task<> ChatEventDispatcher::AskForAsync(int64_t chatId) {
  if (!_askedFor.insert(chatId).second) co_return;
  // After a failure the id is freed, so the next message tries again. After a success it stays
  // until Register clears it.
  if (!co_await _service.QueryChat(chatId)) _askedFor.erase(chatId);
  if (Chat* chat = Find(chatId)) chat->FetchLatest();  // more may have been said meanwhile
}

}  // namespace tidewheel::social
