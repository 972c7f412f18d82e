/*
 * Keeps one conversation, replaced as a whole by each event that `_told` takes. `SetChat` makes
 * the new chat current, fills it from the event and then fetches the latest messages, as a return
 * of the connection does too.
 */
#include "social/chat/independent_chat_manager.h"

#include "engine/base/log.h"

namespace tidewheel::social {

IndependentChatManager::IndependentChatManager(Chat::Factory& chats, net::EventHandleMethodMap& events,
                                               const net::ActionCableManager& cable, std::string eventType)
    : _chats(chats) {
  auto set = [this](const Json& event) {
    if (_told.Take()) SetChat(event);
  };
  auto fetch = [this] {
    if (_chat) _chat->FetchLatest();
  };
  events.Register(std::move(eventType), {*this, set});
  cable.OnReturn().Subscribe(*this, fetch).EndWith(*this);
}

void IndependentChatManager::SetChat(const Json& event) {
  Json conversation = event["conversation"];
  if (conversation["id"].IsNone()) return LogError("IndependentChatManager", "a conversation without an id");
  // It is current before it is filled: whoever follows it sees all its messages come.
  Owned<Chat> chat = _chats.Create(FromJson<int64_t>(conversation["id"]));
  _current.Set(*chat);
  // Has to come before the move below, which gives up the old chat; one with another id has
  // nothing to hand over.
  if (_chat && _chat->ChatId() == chat->ChatId()) chat->TakeOver(*_chat);
  _chat = std::move(chat);
  _chat->SyncFromRawData(conversation);
  for (auto& [chatId, messages] : ReadMessagesByChat(event["messages"]))
    _chat->SyncMessages(std::move(messages));
  // Ends with this chat, so a replaced one no longer writes the count.
  _chat->UnreadMessageCount()
      .Values()
      .Subscribe([this](int count) { _unreadCount.Set(count); })
      .EndWith(*_chat);
  _chat->FetchLatest();
}

}  // namespace tidewheel::social
