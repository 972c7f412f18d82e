#pragma once

#include "engine/controls/toggle.h"
#include "engine/inject/injected.h"
#include "social/center/social_center_manager.h"
#include "social/data_views.h"
#include "social/friends/friend_manager.h"

// The ways into the social centre, and to its pages.
namespace tidewheel::social {

class SocialCenterEntrance : public DataEntrance {
 private:
  IDataContainer& Source() override { return *_center; }
  void Open() override { _center->Open(); }

  Injected<SocialCenterManager> _center;

  BOOST_DESCRIBE_CLASS(SocialCenterEntrance, (DataEntrance), (), (), (_center))
};

// Base of the tabs: each shows its page while its source is the current one, and wears that one's badge.
class SocialCenterPageEntrance : public Component {
 protected:
  void Follow(IDataContainer& source);

  Injected<SocialCenterManager> _center;

 private:
  Ref<Toggle> toggle;
  Ref<Object> page;
  Ref<widgets::UnreadHint> unreadHint;

  BOOST_DESCRIBE_CLASS(SocialCenterPageEntrance, (Component), (), (_center), (toggle, page, unreadHint))
};

// The window opens with this one.
class SocialCenterChatPageEntrance : public SocialCenterPageEntrance {
 private:
  void Created() override;

  Injected<ChatManager> _chats;

  BOOST_DESCRIBE_CLASS(SocialCenterChatPageEntrance, (SocialCenterPageEntrance), (), (), (_chats))
};

class SocialCenterFriendPageEntrance : public SocialCenterPageEntrance {
 private:
  void Created() override { Follow(*_friends); }

  Injected<FriendManager> _friends;

  BOOST_DESCRIBE_CLASS(SocialCenterFriendPageEntrance, (SocialCenterPageEntrance), (), (), (_friends))
};

}  // namespace tidewheel::social
