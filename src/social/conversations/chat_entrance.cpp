/*
 * Finds or builds the wanted conversation before it shows the chat window, which stays shut when
 * the manager answers `Refused`.
 */
#include "social/conversations/chat_entrance.h"

namespace tidewheel::social {

Task<> ChatEntrance::OpenAsync(std::string userId) {
  const ChatManager::Outcome outcome = co_await _chats.FindOrBuildPrivateChat(std::move(userId));
  if (outcome == ChatManager::Outcome::Refused) co_return;
  _objects.ShowOnlyTaskAsync("social/conversations/window").Forget();
  if (outcome == ChatManager::Outcome::NoTarget) _chats.SelectFirst();
}

}  // namespace tidewheel::social
