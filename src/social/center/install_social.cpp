/*
 * Registers the services for chats, friends and the social centre with the container, and their
 * components with the types. Some services are bound under an interface as well, through which
 * code elsewhere can reach them without knowing the class. Those bound as IDataContainer become
 * the sources that the social centre adds up.
 */
#include "social/center/install_social.h"

#include "engine/object/scene_reader.h"
#include "social/center/friend_selector.h"
#include "social/center/social_center_entrances.h"
#include "social/center/social_center_friend_page.h"
#include "social/chat/chat_event_dispatcher.h"
#include "social/chat/chat_message_views.h"
#include "social/chat/game_channel_chat.h"
#include "social/conversations/chat_entrance.h"
#include "social/conversations/chat_list_view.h"
#include "social/conversations/chat_manage_windows.h"
#include "social/sensitive_words.h"

namespace tidewheel::social {

void InstallSocial(Container& game) {
  game.Bind<SensitiveWordsMgr>().AtStart();

  game.Bind<ChatService>();
  game.Bind<ChatEventDispatcher>().AtStart();
  game.Bind<Chat::Factory>();
  // As an IDataContainer it is handed to SocialCenterManager with the FriendManager. Another
  // service bound that way would join the unread count there, and would hold back the centre's
  // readiness until it is ready itself.
  game.Bind<ChatManager>().As<IDataContainer>().AtStart();
  game.Bind<ChatEntrance>().As<shell::IChat>();

  game.Bind<FriendService>();
  game.Bind<FriendManager>().As<IDataContainer, account::IFriends>().AtStart();
  game.Bind<FriendSelector>().As<slots::IFriendSelector>();

  // It is an IDataContainer too, but must not be bound as one: its constructor asks for those that
  // are, and it would become its own source.
  game.Bind<SocialCenterManager>().As<shell::ICustomerService>();
}

void AddSocialTypes(Types& types) {
  // The lists are grouped by area, and a new component has to be added to one of them.
  types.Add<SensitiveWordsShieldTool>();
  types.Add<ChatMessageIncomingView, ChatMessageListView, ChatMessageOutgoingView, ChatMessagePostView,
            GameChannelChatInstaller, GameChannelChatNewMessageDisplayView, GameChannelChatView>();
  types.Add<AddFriendView, FriendListView, FriendListViewItem, FriendRequestListView,
            FriendRequestListViewItem, FriendRequestPreviewPanel, FriendRequestSendPanel, FriendshipEntrance,
            FriendshipWindow, SingleSelectFriendWindow>();
  types.Add<ChatAvatarGroup, ChatDismissView, ChatInviteFriendListViewItem, ChatInviteSelectedFriendListView,
            ChatInviteView, ChatKickView, ChatListItemView, ChatListView, ChatManageEntrance,
            ChatManageWindow, ChatMessageListInstaller, ChatTitleView, GroupChatMemberListViewItem,
            GroupChatMembersListView, GroupChatMembersPanel>();
  types.Add<SocialCenterChatPageEntrance, SocialCenterEntrance, SocialCenterFriendPage,
            SocialCenterFriendPageEntrance, SocialCenterFriendProfile, SocialCenterFriendshipWidget>();
}

}  // namespace tidewheel::social
