#pragma once

#include "account/people/user_profile_entrance.h"
#include "engine/lists/list_cell.h"
#include "social/chat/chat.h"

namespace tidewheel::social {

// Base of the cells that show a message in a bubble as large as its text.
class ChatMessageComponent : public ListCell<SharedMessage> {
 public:
  virtual ChatMessageType Type() const = 0;

  bool Shows(const SharedMessage& message) const override { return message->Type == Type(); }
  float HeightFor(const SharedMessage& message, float width) const override;
  void SetData(const SharedMessage& message) override;

 protected:
  Subscriptions _shown;  // of the message that it shows

 private:
  Vector2 BubbleSize(const ChatMessage& message, float width) const;

  Ref<account::UserProfileEntrance> profile;
  Ref<Object> bubble;
  Ref<Text> content;  // stretched within the bubble
  Ref<Text> time;
  Vector2 margin;  // what the cell needs around the bubble, both sides together

  BOOST_DESCRIBE_CLASS(ChatMessageComponent, (ListCell<SharedMessage>), (), (),
                       (profile, bubble, content, time, margin))
};

class ChatMessageIncomingView : public ChatMessageComponent {
 public:
  ChatMessageType Type() const override { return ChatMessageType::Incoming; }

  BOOST_DESCRIBE_CLASS(ChatMessageIncomingView, (ChatMessageComponent), (), (), ())
};

// The player's own, which says that it is on its way, or offers to be sent again.
class ChatMessageOutgoingView : public ChatMessageComponent {
 public:
  ChatMessageType Type() const override { return ChatMessageType::Outgoing; }
  void SetData(const SharedMessage& message) override;

 private:
  Ref<Object> sendingHint;
  Ref<Button> resend;

  BOOST_DESCRIBE_CLASS(ChatMessageOutgoingView, (ChatMessageComponent), (), (), (sendingHint, resend))
};

}  // namespace tidewheel::social
