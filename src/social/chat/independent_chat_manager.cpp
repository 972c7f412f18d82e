#include "social/chat/independent_chat_manager.h"

#include "engine/base/log.h"

namespace tidewheel::social {

IndependentChatManager::IndependentChatManager(Chat::Factory& chats, net::EventHandleMethodMap& events,
                                               std::string eventType)
    : _chats(chats) {
  events.Register(std::move(eventType), {*this, [this](const Json& event) { SetChat(event); }});
}

void IndependentChatManager::SetChat(const Json& event) {
  Json conversation = event["conversation"];
  if (conversation["id"].IsNone()) return LogError("IndependentChatManager", "a conversation without an id");
  // It is current before it is filled: whoever follows it sees all its messages come.
  Owned<Chat> chat = _chats.Create(FromJson<int64_t>(conversation["id"]));
  _current.Set(*chat);
  if (_chat && _chat->ChatId() == chat->ChatId()) chat->TakeUnsent(*_chat);
  _chat = std::move(chat);
  _chat->SyncFromRawData(conversation);
  for (auto& [chatId, messages] : ReadMessagesByChat(event["messages"]))
    _chat->SyncMessages(std::move(messages));
  _chat->UnreadMessageCount()
      .Values()
      .Subscribe([this](int count) { _unreadCount.Set(count); })
      .EndWith(*_chat);
}

}  // namespace tidewheel::social
