#pragma once

#include "account/people/user_profile_entrance.h"
#include "engine/inject/injected.h"
#include "engine/lists/recycling_list_view.h"
#include "social/chat/chat_message_list.h"
#include "social/conversations/chat_manager.h"

// What stands around the messages of the open conversation, and follows it.
namespace tidewheel::social {

class ChatMessageListInstaller : public ChatMessageListBaseInstaller<ChatManager> {
  BOOST_DESCRIBE_CLASS(ChatMessageListInstaller, (ChatMessageListBaseInstaller<ChatManager>), (), (), ())
};

// Base of the views that show something of it.
class CurrentChatView : public Component {
 protected:
  void Created() override;
  // At once, and when another one is opened, or its members or its title change. None when none is open.
  virtual void Show(const Chat* chat) = 0;

  Chat* CurrentChat() const { return _chats->CurrentChat().Current().Get(); }

 private:
  Injected<ChatManager> _chats;
  Subscription _changes;

  BOOST_DESCRIBE_CLASS(CurrentChatView, (Component), (), (), (_chats))
};

// Its name, cut where it has no room; behind that of a group, how many they are.
class ChatTitleView : public CurrentChatView {
 private:
  void Show(const Chat* chat) override;
  void LateUpdate() override;

  Ref<Text> title;
  float _width = 0;

  BOOST_DESCRIBE_CLASS(ChatTitleView, (CurrentChatView), (), (), (title))
};

// Hides its object, the way to the manage window, where there is nothing to manage.
class ChatManageEntrance : public CurrentChatView {
 private:
  void Show(const Chat* chat) override;

  BOOST_DESCRIBE_CLASS(ChatManageEntrance, (CurrentChatView), (), (), ())
};

// The button that ends a group, for the one who has founded it.
class ChatDismissView : public CurrentChatView {
 private:
  void Created() override;
  void Show(const Chat* chat) override;

  Ref<Button> button;
  Injected<ChatService> _service;
  Injected<account::CurrentUserInfo> _player;

  BOOST_DESCRIBE_CLASS(ChatDismissView, (CurrentChatView), (), (), (button, _service, _player))
};

class GroupChatMemberListViewItem : public ListCell<ChatParticipant> {
 public:
  void SetData(const ChatParticipant& member) override {
    profile->SetData(member.Avatar, member.Nickname, member.Id);
  }

 private:
  Ref<account::UserProfileEntrance> profile;

  BOOST_DESCRIBE_CLASS(GroupChatMemberListViewItem, (ListCell<ChatParticipant>), (), (), (profile))
};

class GroupChatMembersListView : public RecyclingListView<ChatParticipant> {
 public:
  // The founder first, the others by their ids.
  void SetMembers(ChatParticipants members, int64_t launcherId);

  BOOST_DESCRIBE_CLASS(GroupChatMembersListView, (RecyclingListView<ChatParticipant>), (), (), ())
};

// Who is in it, if it is a group.
class GroupChatMembersPanel : public CurrentChatView {
 private:
  void Show(const Chat* chat) override;

  Ref<GroupChatMembersListView> members;

  BOOST_DESCRIBE_CLASS(GroupChatMembersPanel, (CurrentChatView), (), (), (members))
};

}  // namespace tidewheel::social
