/*
 * Opens the chat from a button and shows its unread count, or hides itself whole where no chat is
 * bound.
 */
#include "shell/lobby/lobby_chat_entrance.h"

namespace tidewheel::shell {

void LobbyChatEntrance::Created() {
  GetObject().SetActive(static_cast<bool>(_chat));
  if (!_chat) return;
  button->Clicked().Subscribe([this] { _chat->Open(); }).EndWith(*this);
  _chat->TotalUnhandledDataCount()
      .Subscribe([this](int count) { unreadHint->SetUnreadCount(count); })
      .EndWith(*this);
}

}  // namespace tidewheel::shell
