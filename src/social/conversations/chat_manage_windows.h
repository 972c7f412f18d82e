#pragma once

#include <set>

#include "engine/inject/injected.h"
#include "social/conversations/current_chat_views.h"
#include "social/friends/friend_views.h"

// Who is in a conversation, and who is to come or go.
namespace tidewheel::social {

// Base of the windows that belong to the conversation that they were opened for: they close when another one
// is opened.
class OpenedForChat : public Component {
 protected:
  void Created() final;
  virtual void Begin() = 0;

  Chat& GetChat() const { return *_chat; }
  bool IsOfGroup() const { return _chat->Type().Current() == ChatType::Group; }
  // Asks by the text of this term, and of its hint.
  Task<bool> ConfirmAsync(const std::string& term);
  void Close() { GetObject().Destroy(); }

  Injected<ChatService> _service;
  Injected<ChatManager> _chats;

 private:
  Injected<shell::DialogWindow::Factory> _dialogs;
  Ref<Chat> _chat;

  BOOST_DESCRIBE_CLASS(OpenedForChat, (Component), (), (_service, _chats), (_dialogs))
};

class ChatManageWindow : public OpenedForChat {
 private:
  void Begin() override;
  Task<> QuitAsync();

  Ref<GroupChatMembersListView> members;
  Ref<Object> kick;
  Ref<Button> quit;

  BOOST_DESCRIBE_CLASS(ChatManageWindow, (OpenedForChat), (), (), (members, kick, quit))
};

// A friend to tick. One who is in the conversation already can't be.
class ChatInviteFriendListViewItem : public FriendListViewItem {
 public:
  void SetData(const FriendInfo& info) override;

 private:
  Ref<Button> tick;
  Injected<ChatManager> _chats;

  BOOST_DESCRIBE_CLASS(ChatInviteFriendListViewItem, (FriendListViewItem), (), (), (tick, _chats))
};

class ChatInviteSelectedFriendListView : public RecyclingListView<FriendInfo> {
  BOOST_DESCRIBE_CLASS(ChatInviteSelectedFriendListView, (RecyclingListView<FriendInfo>), (), (), ())
};

// Brings friends into a group; out of a private conversation, it makes a new group with them.
class ChatInviteView : public OpenedForChat {
 private:
  void Begin() override;
  void Flip(const FriendInfo& info);
  void ShowTicks();
  void Invite();

  Ref<FriendListView> friendList;
  Ref<ChatInviteSelectedFriendListView> selectedList;
  Ref<Button> ok;
  FriendList _ticked;

  BOOST_DESCRIBE_CLASS(ChatInviteView, (OpenedForChat), (), (), (friendList, selectedList, ok))
};

// Removes members from a group.
class ChatKickView : public OpenedForChat {
 private:
  void Begin() override;
  void Flip(int64_t userId);
  Task<> KickAsync();

  Ref<GroupChatMembersListView> members;
  Ref<Button> ok;
  std::set<int64_t> _ticked;

  BOOST_DESCRIBE_CLASS(ChatKickView, (OpenedForChat), (), (), (members, ok))
};

}  // namespace tidewheel::social
