/*
 * Runs the friends page, where a list stands beside either a friend's profile or the requests.
 * Every switch goes through Show, which sets selection, highlight and both panels together, so
 * they can't disagree. The widget on the profile looks after itself: it listens to the user id,
 * the friends and the sent requests, and works out its buttons anew when one of them changes.
 */
#include "social/center/social_center_friend_page.h"

#include "core/scene/stream_binding.h"
#include "core/text/localize_manager.h"

namespace tidewheel::social {

void SocialCenterFriendshipWidget::Created() {
  friendshipButton->Clicked().Subscribe([this] { Ask(); }).EndWith(*this);
  chatButton->Clicked()
      .Subscribe([this] {
        _center->OpenChat(std::to_string(_userId.Current()));
        OnStartChat.Raise();
      })
      .EndWith(*this);
  auto refresh = [this] { Refresh(); };
  _friends->FriendRepo().Changes().Subscribe(refresh).EndWith(*this);
  _friends->SentFriendRequests().Changes().Subscribe(refresh).EndWith(*this);
  _userId.Values().Subscribe(refresh).EndWith(*this);
}

void SocialCenterFriendshipWidget::Refresh() {
  // A friend gets the chat button alone. Anyone else gets the request button, which can't be
  // pressed while a request is pending and then says so.
  bool isFriend = _friends->IsFriend(_userId.Current()), isAsked = _friends->IsAsked(_userId.Current());
  chatButton->GetObject().SetActive(isFriend);
  friendshipButton->GetObject().SetActive(!isFriend);
  friendshipButton->SetInteractable(!isAsked);
  description->SetText(core::Localized(isAsked ? "friend_request_pending" : "send_friend_request"));
}

void SocialCenterFriendshipWidget::Ask() {
  // The id is copied at the press, so the panel keeps its addressee even if the widget moves on to
  // another user.
  auto fill = [id = _userId.Current()](FriendRequestSendPanel& panel) { panel.Construct(id); };
  _objects->ShowTaskAsync<FriendRequestSendPanel>(fill).Forget();
}

void SocialCenterFriendProfile::SetData(const FriendInfo& info) {
  userProfileEntrance->SetData(info.Avatar, info.Nickname, info.Id, info.Nationality);
  level->SetText(std::to_string(info.Level));
  uid->SetText("UID: " + std::to_string(info.Id));
  friendshipWidget->SetUserId(info.Id);
}

void SocialCenterFriendPage::Created() {
  friendRequests->Clicked().Subscribe([this] { Show({}, true); }).EndWith(*this);
  friendListView->Tapped().Subscribe([this](const FriendInfo& info) { Show(info.Id, false); }).EndWith(*this);
  auto hasRequests = _friends->TotalUnhandledDataCount().Values().Map([](int count) { return count > 0; });
  core::SubscribeToActive(hasRequests, *friendRequests).EndWith(*this);
  _friends->FriendRepo()
      .Changes()
      .Subscribe([this] {
        // While the requests are shown _selected is empty, so a change among the friends doesn't
        // take the player away from them.
        if (_selected) Show(_selected, false);
      })
      .EndWith(*this);
}

void SocialCenterFriendPage::Started() {
  const std::vector<FriendInfo>& all = _friends->FriendRepo().Current();
  // Created has tied this button's visibility to there being requests, so waiting requests come
  // before the first friend. Without friends there is no profile to show, and the requests page is
  // shown even if it is empty.
  if (friendRequests->GetObject().IsActive() || all.empty()) return Show({}, true);
  Show(all.front().Id, false);
}

void SocialCenterFriendPage::Show(std::optional<int64_t> friendId, bool showsRequests) {
  // For somebody who is no longer a friend info is null and the profile is hidden. _selected keeps
  // the id all the same, so the profile comes back if a later change brings that friend back.
  const FriendInfo* info = friendId ? _friends->FriendRepo().Find(*friendId) : nullptr;
  _selected = friendId;
  // An empty friendId equals no id, so no row matches while the requests are shown.
  friendListView->Select([friendId](const FriendInfo& each) { return each.Id == friendId; });
  highlight->SetActive(showsRequests);
  requestListPage->SetActive(showsRequests);
  friendProfilePage->GetObject().SetActive(info);
  if (info) friendProfilePage->SetData(*info);
}

}  // namespace tidewheel::social
