#pragma once

#include "shell/dialogs/dialog_window.h"
#include "shell/lobby/lobby_chat_entrance.h"
#include "social/conversations/chat_manager.h"
#include "social/single_window.h"

namespace tidewheel::social {

// The way into the chat window, from anywhere.
class ChatEntrance : public shell::IChat, public Scoped {
 public:
  ChatEntrance(ChatManager& chats, shell::GameObjectFactory& objects, shell::DialogWindow::Factory& dialogs)
      : _chats(chats), _dialogs(dialogs), _window(std::in_place, objects, "social/conversations/window") {}

  // With the conversation with that player; without one, with the first. A window that is open closes.
  void Open(const std::string& userId);
  void Open() override { Open({}); }

  Stream<int> TotalUnhandledDataCount() const override { return _chats.TotalUnhandledDataCount().Values(); }

 private:
  ChatManager& _chats;
  shell::DialogWindow::Factory& _dialogs;
  Owned<SingleWindow> _window;
};

}  // namespace tidewheel::social
