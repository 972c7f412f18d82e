#pragma once

#include "net/channel/action_cable_manager.h"
#include "net/events/event_handle_method_map.h"
#include "net/events/newest.h"
#include "social/chat/chat.h"

namespace tidewheel::social {

// Base of those who keep one conversation that isn't in the player's list. The server hands it over by an
// event of its own, each time in place of the one before. What was said while that was under way, or the line
// was broken, is asked for.
class IndependentChatManager : public IChatDataSource, public Scoped {
 public:
  const ReadOnlyProperty<Ref<Chat>>& CurrentChat() const override { return _current; }
  const ReadOnlyProperty<int>& TotalUnreadCount() const { return _unreadCount; }

 protected:
  IndependentChatManager(Chat::Factory& chats, net::EventHandleMethodMap& events,
                         const net::ActionCableManager& cable, std::string eventType);

 private:
  void SetChat(const Json& event);

  Chat::Factory& _chats;
  net::Newest _told;
  Property<int> _unreadCount;
  Property<Ref<Chat>> _current;
  Owned<Chat> _chat;
};

}  // namespace tidewheel::social
