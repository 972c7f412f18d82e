/*
 * Turns the server's JSON records into shared messages, singly or grouped by conversation.
 */
#include "social/chat/chat_message.h"

#include <unordered_map>

namespace tidewheel::social {

SharedMessage ReadMessage(const Json& record) {
  auto message = std::make_shared<ChatMessage>();
  ReadInto(*message, record);
  return message;
}

std::vector<std::pair<int64_t, std::vector<SharedMessage>>> ReadMessagesByChat(const Json& records) {
  std::vector<std::pair<int64_t, std::vector<SharedMessage>>> groups;
  std::unordered_map<int64_t, size_t> places;
  for (Json record : records) {
    SharedMessage message = ReadMessage(record);
    // Holds an index into groups, which stays right when the vector grows. Chats 5, 9, 5 get
    // places 0, 1, 0.
    auto [place, isNew] = places.try_emplace(message->ChatId, groups.size());
    if (isNew) groups.push_back({message->ChatId, {}});
    groups[place->second].second.push_back(std::move(message));
  }
  return groups;
}

}  // namespace tidewheel::social
