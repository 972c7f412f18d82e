#pragma once

#include "shell/lobby/lobby_chat_entrance.h"
#include "shell/resources/game_object_factory.h"
#include "social/conversations/chat_manager.h"

namespace tidewheel::social {

// The way into the chat window, from anywhere.
class ChatEntrance : public shell::IChat, public Scoped {
 public:
  ChatEntrance(ChatManager& chats, shell::GameObjectFactory& objects) : _chats(chats), _objects(objects) {}

  // With the conversation with that player, if there can be one; without a player, with the first.
  Task<> OpenAsync(std::string userId);
  void Open() override { OpenAsync({}).Forget(); }

  Stream<int> TotalUnhandledDataCount() const override { return _chats.TotalUnhandledDataCount().Values(); }

 private:
  ChatManager& _chats;
  shell::GameObjectFactory& _objects;
};

}  // namespace tidewheel::social
