/*
 * Connects the message box and its entrance to the manager's two histories, the system's and the
 * players'. The lists take their items when they are created, and a toggle decides whether its
 * list is active. The badges are worked out anew from the histories every frame, because reading a
 * message just sets a plain flag on it and signals nobody.
 */
#include "social/broadcasts/broadcast_message_box.h"

namespace tidewheel::social {

void BroadcastListView::Created() {
  FeedView::Created();
  const BroadcastHistory& history =
      ofUsers ? _manager->UserHistoryMessages() : _manager->SystemHistoryMessages();
  SetItems(history);
  status->Follow(*_manager, history.Count());
}

void BroadcastMessageBoxView::Created() {
  for (auto [filter, list] : {std::pair(systemFilter, systemList), {userFilter, userList}}) {
    filter->ValueChanged().Subscribe([list = list](bool isOn) { list->SetActive(isOn); }).EndWith(*this);
  }
}

void BroadcastMessageBoxView::LateUpdate() {
  systemUnreadHint->SetActive(HasUnread(_manager->SystemHistoryMessages()));
  userUnreadHint->SetActive(HasUnread(_manager->UserHistoryMessages()));
}

void BroadcastMessageBoxView::OpenSendDialog() {
  sendDialog->SetActive(true);
  inputMessage->BeginEdit();
}

void BroadcastMessageBoxView::PostBroadcastMessage() {
  // A press while an earlier post is still under way is ignored, so a double click doesn't send
  // the same text twice.
  if (!_posting.IsRunning()) _posting = PostAsync();
}

Task<> BroadcastMessageBoxView::PostAsync() {
  if (!co_await _manager->PostUserBroadcastMessageAsync(inputMessage->GetText())) co_return;
  inputMessage->SetText({});
  sendDialog->SetActive(false);
}

void BroadcastEntrance::Started() {
  entrance->Clicked().Subscribe([this] { messageBox->Slide(); }).EndWith(*this);
  _manager->GetDataReady(false);
}

void BroadcastEntrance::LateUpdate() {
  unreadHint->SetActive(HasUnread(_manager->SystemHistoryMessages()) ||
                        HasUnread(_manager->UserHistoryMessages()));
}

}  // namespace tidewheel::social
