#pragma once

#include <unordered_map>

#include "net/events/event_handle_method_map.h"
#include "social/chat/chat.h"

namespace tidewheel::social {

// Hands the server's events to the conversations that they are about. A message for one that nobody has makes
// it ask the server for that conversation, once.
class ChatEventDispatcher : public Scoped {
 public:
  ChatEventDispatcher(net::EventHandleMethodMap& events, ChatService& service);

  // Until it goes, or another one of its id comes.
  void Register(Chat& chat);

 private:
  Chat* Find(int64_t chatId) const;
  void Deliver(int64_t chatId, std::vector<SharedMessage> messages);
  Task<> AskForAsync(int64_t chatId);

  ChatService& _service;
  std::unordered_map<int64_t, Ref<Chat>> _chats;
  std::set<int64_t> _askedFor;
};

}  // namespace tidewheel::social
