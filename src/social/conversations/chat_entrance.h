#pragma once

#include "shell/dialogs/dialog_window.h"
#include "shell/lobby/lobby_chat_entrance.h"
#include "shell/resources/game_object_factory.h"
#include "social/conversations/chat_manager.h"

namespace tidewheel::social {

// The way into the chat window, from anywhere.
class ChatEntrance : public shell::IChat, public Scoped {
 public:
  ChatEntrance(ChatManager& chats, shell::GameObjectFactory& objects, shell::DialogWindow::Factory& dialogs)
      : _chats(chats), _objects(objects), _dialogs(dialogs) {}

  // With the conversation with that player, if there can be one; without a player, with the first.
  Task<> OpenAsync(std::string userId);
  void Open() override { OpenAsync({}).Forget(); }

  Stream<int> TotalUnhandledDataCount() const override { return _chats.TotalUnhandledDataCount().Values(); }

 private:
  ChatManager& _chats;
  shell::GameObjectFactory& _objects;
  shell::DialogWindow::Factory& _dialogs;
};

}  // namespace tidewheel::social
