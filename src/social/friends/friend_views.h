#pragma once

#include "account/people/user_profile_entrance.h"
#include "engine/controls/toggle.h"
#include "engine/inject/injected.h"
#include "engine/lists/recycling_list_view.h"
#include "social/data_views.h"
#include "social/friends/friend_manager.h"
#include "widgets/lists/list_status.h"

// The player's friends in a list, and the windows around one.
namespace tidewheel::social {

class FriendListViewItem : public ListCell<FriendInfo> {
 public:
  void SetData(const FriendInfo& info) override { profile->SetData(info.Avatar, info.Nickname, info.Id); }
  void SetSelected(bool isSelected) override;

 private:
  Ref<account::UserProfileEntrance> profile;

  BOOST_DESCRIBE_CLASS(FriendListViewItem, (ListCell<FriendInfo>), (), (), (profile))
};

class FriendListView : public RecyclingListView<FriendInfo> {
 private:
  void Created() override;

  Ref<widgets::ListStatus> status;
  Injected<FriendManager> _friends;

  BOOST_DESCRIBE_CLASS(FriendListView, (RecyclingListView<FriendInfo>), (), (), (status, _friends))
};

// Friends and requests, each under a tab.
class FriendshipWindow : public Component {
 public:
  static constexpr const char* prefab = "social/friends/window";

 private:
  void Created() override;

  Ref<Toggle> friends, friendRequest;
  Ref<Object> friendList, requestList;

  BOOST_DESCRIBE_CLASS(FriendshipWindow, (Component), (), (),
                       (friends, friendRequest, friendList, requestList))
};

class FriendshipEntrance : public DataEntrance {
 private:
  void Created() override;
  IDataContainer& Source() override { return *_friends; }
  void Open() override { _objects->ShowTaskAsync<FriendshipWindow>().Forget(); }

  Ref<Text> text;
  Injected<FriendManager> _friends;
  Injected<shell::GameObjectFactory> _objects;

  BOOST_DESCRIBE_CLASS(FriendshipEntrance, (DataEntrance), (), (), (text, _friends, _objects))
};

// Lets the player pick one of his friends, and closes.
class SingleSelectFriendWindow : public Component {
 public:
  static constexpr const char* prefab = "social/friends/select";

  const Stream<FriendInfo>& OnSelect() const { return _selected; }

 private:
  void Created() override;

  Ref<FriendListView> friendList;
  Subject<FriendInfo> _selected;

  BOOST_DESCRIBE_CLASS(SingleSelectFriendWindow, (Component), (), (), (friendList))
};

}  // namespace tidewheel::social
