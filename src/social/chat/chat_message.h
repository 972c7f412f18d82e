#pragma once

#include <memory>
#include <vector>

#include "engine/json/record.h"
#include "engine/stream/property.h"

namespace tidewheel::social {

class Chat;

enum class ChatMessageType { Incoming, Outgoing };
enum class ChatMessageStatus { Sending, Sent, SendFail };

struct ChatMessage {
  static constexpr int64_t unconfirmed = -1;

  int64_t Id = unconfirmed;  // until the server's copy takes its place
  int64_t ChatId = 0, Timestamp = 0, SenderId = 0;
  std::string Content, Avatar, SenderName;

  // Set by the conversation that takes it.
  Ref<Chat> BelongsTo;
  ChatMessageType Type = ChatMessageType::Incoming;
  Property<ChatMessageStatus> Status;
  bool IsLost = false;  // it was sent, and nobody has said what became of it

  static constexpr JsonKey JsonKeys[] = {{"Id", "id"},
                                         {"ChatId", "conversation_id"},
                                         {"Timestamp", "created_at"},
                                         {"SenderId", "sender_id"},
                                         {"Content", "content"},
                                         {"Avatar", "avatar"},
                                         {"SenderName", "nickname"}};
};
BOOST_DESCRIBE_STRUCT(ChatMessage, (), (Id, ChatId, Timestamp, SenderId, Content, Avatar, SenderName))

using SharedMessage = std::shared_ptr<ChatMessage>;

SharedMessage ReadMessage(const Json& record);

// Of a list of the server: the conversations as they first appear there, each with its messages in order.
std::vector<std::pair<int64_t, std::vector<SharedMessage>>> ReadMessagesByChat(const Json& records);

}  // namespace tidewheel::social
