#pragma once

#include "account/people/user_profile_entrance.h"
#include "engine/inject/injected.h"
#include "engine/ui/graphics/alpha_group.h"
#include "social/chat/chat_message_list.h"
#include "social/chat/independent_chat_manager.h"
#include "widgets/windows/sliding_panel.h"

// The talk of those who play in one room. A game's scene has it by {"template": "social/game_chat"}.
namespace tidewheel::social {

class GameChannelChatManager : public IndependentChatManager {
 public:
  GameChannelChatManager(Chat::Factory& chats, net::EventHandleMethodMap& events,
                         const net::ActionCableManager& cable)
      : IndependentChatManager(chats, events, cable, "set_game_conversation") {}
};

class GameChannelChatInstaller : public ChatMessageListBaseInstaller<GameChannelChatManager> {
 public:
  void Install(Container& container) override;

  BOOST_DESCRIBE_CLASS(GameChannelChatInstaller, (ChatMessageListBaseInstaller<GameChannelChatManager>), (),
                       (), ())
};

// Shows the newest message for a while.
class GameChannelChatNewMessageDisplayView : public Component {
 public:
  void SetNewMessage(const ChatMessage& message);

 private:
  Ref<account::UserProfileEntrance> profile;
  Ref<Text> text;
  Ref<AlphaGroup> group;
  Tween _display;

  BOOST_DESCRIBE_CLASS(GameChannelChatNewMessageDisplayView, (Component), (), (), (profile, text, group))
};

// The button that slides the panel in, once there is a conversation.
class GameChannelChatView : public Component {
 private:
  void Created() override;
  void Show(Chat* chat);

  Ref<Button> entrance;
  Ref<widgets::SlidingPanel> panel;
  Ref<GameChannelChatNewMessageDisplayView> newMessage;  // hidden at first
  Ref<Text> title;
  Injected<GameChannelChatManager> _manager;
  Subscriptions _shown;

  BOOST_DESCRIBE_CLASS(GameChannelChatView, (Component), (), (),
                       (entrance, panel, newMessage, title, _manager))
};

}  // namespace tidewheel::social
