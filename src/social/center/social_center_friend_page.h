#pragma once

#include "engine/inject/injected.h"
#include "social/center/social_center_manager.h"
#include "social/friends/friend_request_views.h"
#include "social/friends/friend_views.h"

namespace tidewheel::social {

// How the player stands with somebody, on that one's profile: he may ask him, has asked him, or can write to
// his friend.
class SocialCenterFriendshipWidget : public Component, public account::IProfilePart {
 public:
  void SetUserId(int64_t userId) { _userId.Set(userId); }
  void SetUser(const net::UserInfo& user) override { SetUserId(user.id); }

 private:
  void Created() override;
  void Refresh();
  void Ask();

  Ref<Button> friendshipButton, chatButton;
  Ref<Text> description;
  SceneEvent<> OnStartChat;
  Injected<FriendManager> _friends;
  Injected<SocialCenterManager> _center;
  Injected<shell::GameObjectFactory> _objects;
  Property<int64_t> _userId;

  BOOST_DESCRIBE_CLASS(SocialCenterFriendshipWidget, (Component), (), (),
                       (friendshipButton, chatButton, description, OnStartChat, _friends, _center, _objects))
};

class SocialCenterFriendProfile : public Component {
 public:
  void SetData(const FriendInfo& info);

 private:
  Ref<account::UserProfileEntrance> userProfileEntrance;  // with a flag
  Ref<Text> level, uid;
  Ref<SocialCenterFriendshipWidget> friendshipWidget;

  BOOST_DESCRIBE_CLASS(SocialCenterFriendProfile, (Component), (), (),
                       (userProfileEntrance, level, uid, friendshipWidget))
};

// The list of friends, and beside it the one who is selected, or the requests.
class SocialCenterFriendPage : public Component {
 private:
  void Created() override;
  void Started() override;
  void Show(std::optional<int64_t> friendId, bool showsRequests);

  Ref<Button> friendRequests;
  Ref<Object> highlight;  // of that button
  Ref<FriendListView> friendListView;
  Ref<Object> requestListPage;
  Ref<SocialCenterFriendProfile> friendProfilePage;
  Injected<FriendManager> _friends;
  std::optional<int64_t> _selected;

  BOOST_DESCRIBE_CLASS(SocialCenterFriendPage, (Component), (), (),
                       (friendRequests, highlight, friendListView, requestListPage, friendProfilePage,
                        _friends))
};

}  // namespace tidewheel::social
