#pragma once

#include "account/people/user_profile_entrance.h"
#include "engine/controls/typing/input_field.h"
#include "engine/inject/injected.h"
#include "engine/lists/recycling_list_view.h"
#include "shell/dialogs/dialog_window.h"
#include "social/friends/friend_manager.h"
#include "widgets/lists/list_status.h"

// Asking somebody to be a friend, and answering.
namespace tidewheel::social {

// A request that the player has got: with the buttons for his answer, or with the answer.
class FriendRequestListViewItem : public ListCell<FriendRequest> {
 public:
  void SetData(const FriendRequest& request) override;

 private:
  void Created() override;

  Ref<account::UserProfileEntrance> profile;
  Ref<Text> remark, time, status;
  Ref<Button> accept, decline;
  Injected<FriendService> _service;
  int64_t _requestId = 0;

  BOOST_DESCRIBE_CLASS(FriendRequestListViewItem, (ListCell<FriendRequest>), (), (),
                       (profile, remark, time, status, accept, decline, _service))
};

class FriendRequestListView : public RecyclingListView<FriendRequest> {
 private:
  void Created() override;

  Ref<widgets::ListStatus> status;
  Injected<FriendManager> _friends;

  BOOST_DESCRIBE_CLASS(FriendRequestListView, (RecyclingListView<FriendRequest>), (), (), (status, _friends))
};

// Pops up with a request that has just come.
class FriendRequestPreviewPanel : public Component {
 public:
  static constexpr const char* prefab = "social/friends/request_preview";

  void Construct(const FriendRequest& request);

 private:
  Ref<account::UserProfileEntrance> profile;
  Ref<Text> description, remark;
  Ref<Button> accept, decline;
  Injected<FriendService> _service;

  BOOST_DESCRIBE_CLASS(FriendRequestPreviewPanel, (Component), (), (),
                       (profile, description, remark, accept, decline, _service))
};

// Lets the player write a few words to go with his request.
class FriendRequestSendPanel : public Component {
 public:
  static constexpr const char* prefab = "social/friends/request_send";

  void Construct(int64_t userId);

 private:
  void Send(int64_t userId);

  Ref<InputField> remark;
  Ref<Button> send;
  Injected<FriendService> _service;
  Injected<shell::DialogWindow::Factory> _dialogs;

  BOOST_DESCRIBE_CLASS(FriendRequestSendPanel, (Component), (), (), (remark, send, _service, _dialogs))
};

// Asks the player whose id is typed.
class AddFriendView : public Component {
 private:
  void Created() override;

  Ref<InputField> id;
  Ref<Button> add;
  Injected<FriendService> _service;

  BOOST_DESCRIBE_CLASS(AddFriendView, (Component), (), (), (id, add, _service))
};

}  // namespace tidewheel::social
