#include "social/friends/friend_views.h"

namespace tidewheel::social {

void FriendListViewItem::SetSelected(bool isSelected) {
  ListCell::SetSelected(isSelected);
  profile->SetNicknameColor(isSelected ? Color{0.99f, 0.87f, 0.56f} : Color{0.93f, 0.30f, 0.37f});
}

void FriendListView::Created() {
  RecyclingListView::Created();
  SetItems(_friends->FriendRepo());
  status->Follow(*_friends, _friends->FriendRepo().Count());
}

void FriendshipWindow::Created() {
  for (auto [tab, page] : {std::pair(friends, friendList), {friendRequest, requestList}}) {
    page->SetActive(tab->IsOn());
    tab->ValueChanged().Subscribe([page = page](bool isOn) { page->SetActive(isOn); }).EndWith(*this);
  }
}

void FriendshipEntrance::Created() {
  DataEntrance::Created();
  _friends->IsDataReady()
      .Values()
      .Subscribe([this](bool isReady) { text->SetText(isReady ? "Friends" : "loading"); })
      .EndWith(*this);
}

void SingleSelectFriendWindow::Created() {
  friendList->Tapped()
      .Subscribe([this](const FriendInfo& chosen) {
        _selected.Send(chosen);
        GetObject().Destroy();
      })
      .EndWith(*this);
}

}  // namespace tidewheel::social
