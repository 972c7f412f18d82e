#pragma once

#include "engine/controls/toggle.h"
#include "engine/controls/typing/input_field.h"
#include "engine/inject/injected.h"
#include "engine/lists/feed_view.h"
#include "social/broadcasts/broadcast_manager.h"
#include "widgets/lists/list_status.h"
#include "widgets/windows/sliding_panel.h"

// The box in which the latest broadcasts are read, and the player writes his own.

namespace tidewheel::social {

// One of the two histories.
class BroadcastListView : public FeedView<SharedBroadcast> {
 private:
  void Created() override;

  bool ofUsers = false;
  Ref<widgets::ListStatus> status;
  Injected<BroadcastManager> _manager;

  BOOST_DESCRIBE_CLASS(BroadcastListView, (FeedView<SharedBroadcast>), (), (), (ofUsers, status, _manager))
};

class BroadcastMessageBoxView : public Component {
 public:
  void OpenSendDialog();

  // The text stays where it isn't posted.
  void PostBroadcastMessage();

 private:
  void Created() override;
  void LateUpdate() override;
  Task<> PostAsync();

  Ref<Toggle> systemFilter, userFilter;
  Ref<Object> systemList, userList, systemUnreadHint, userUnreadHint, sendDialog;
  Ref<InputField> inputMessage;
  Injected<BroadcastManager> _manager;
  Task<> _posting;

  BOOST_DESCRIBE_CLASS(BroadcastMessageBoxView, (Component), (OpenSendDialog, PostBroadcastMessage), (),
                       (systemFilter, userFilter, systemList, userList, systemUnreadHint, userUnreadHint,
                        sendDialog, inputMessage, _manager))
};

// Has the histories loaded, slides the box in and out, and wears a badge while anything is unread.
class BroadcastEntrance : public Component {
 private:
  void Started() override;
  void LateUpdate() override;

  Ref<Button> entrance;
  Ref<Object> unreadHint;
  Ref<widgets::SlidingPanel> messageBox;
  Injected<BroadcastManager> _manager;

  BOOST_DESCRIBE_CLASS(BroadcastEntrance, (Component), (), (), (entrance, unreadHint, messageBox, _manager))
};

}  // namespace tidewheel::social
