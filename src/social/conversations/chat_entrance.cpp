#include "social/conversations/chat_entrance.h"

#include "core/text/localize_manager.h"

namespace tidewheel::social {

void ChatEntrance::Open(const std::string& userId) {
  ChatManager::Outcome outcome = _chats.FindOrBuildPrivateChat(userId);
  if (outcome == ChatManager::Outcome::Self) {
    return _dialogs.CreateOk(core::Localized("messenger_cannot_conntact_self"));
  }
  _objects.ShowOnlyTaskAsync("social/conversations/window").Forget();
  if (outcome == ChatManager::Outcome::NoTarget) _chats.SelectFirst();
}

}  // namespace tidewheel::social
