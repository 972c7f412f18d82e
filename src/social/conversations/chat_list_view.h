#pragma once

#include "engine/inject/injected.h"
#include "engine/lists/recycling_list_view.h"
#include "engine/ui/layout/grid_layout.h"
#include "shell/resources/res_manager.h"
#include "social/conversations/chat_manager.h"
#include "widgets/hints/unread_hint.h"
#include "widgets/lists/list_status.h"

namespace tidewheel::social {

// The pictures of a conversation's members in one square, as many as it has images for.
class ChatAvatarGroup : public Component {
 public:
  void SetAvatarGroup(const ChatParticipants& members);

 private:
  Ref<GridLayout> grid;  // the images are its children
  Injected<shell::ResManager> _resources;

  BOOST_DESCRIBE_CLASS(ChatAvatarGroup, (Component), (), (), (grid, _resources))
};

class ChatListItemView : public ListCell<Ref<Chat>> {
 public:
  void SetData(const Ref<Chat>& chat) override;
  void SetSelected(bool isSelected) override;

 private:
  Ref<ChatAvatarGroup> avatars;
  Ref<Text> title, newest, time;
  Ref<widgets::UnreadHint> unreadHint;
  Subscriptions _shown;

  BOOST_DESCRIBE_CLASS(ChatListItemView, (ListCell<Ref<Chat>>), (), (),
                       (avatars, title, newest, time, unreadHint))
};

// The player's conversations. The open one is selected, and a tap opens another.
class ChatListView : public RecyclingListView<Ref<Chat>> {
 private:
  void Created() override;
  void LateUpdate() override;

  Ref<widgets::ListStatus> status;
  Injected<ChatManager> _chats;
  bool _showsCurrent = false;  // it has been scrolled to

  BOOST_DESCRIBE_CLASS(ChatListView, (RecyclingListView<Ref<Chat>>), (), (), (status, _chats))
};

}  // namespace tidewheel::social
