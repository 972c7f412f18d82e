#pragma once

#include "account/people/user_profile_entrance.h"
#include "club/feed/club_message_manager.h"
#include "social/chat/chat_message_list.h"
#include "widgets/lists/status_list.h"
#include "widgets/windows/sliding_panel.h"

namespace tidewheel::club {

// Below it, message lists and input lines are about the club's conversation.
class ClubGroupChatInstaller : public social::ChatMessageListBaseInstaller<ClubGroupChatManager> {
  BOOST_DESCRIBE_CLASS(ClubGroupChatInstaller, (social::ChatMessageListBaseInstaller<ClubGroupChatManager>),
                       (), (), ())
};

class ClubLogListViewItem : public ListCell<ClubLog> {
 public:
  void SetData(const ClubLog& log) override;

 private:
  Ref<account::UserProfileEntrance> userProfileEntrance;
  Ref<Object> systemImage;
  Ref<Text> message, timestamp;
  Subscription _age;

  BOOST_DESCRIBE_CLASS(ClubLogListViewItem, (ListCell<ClubLog>), (), (),
                       (userProfileEntrance, systemImage, message, timestamp))
};

// The log alone.
class ClubLogView : public widgets::StatusList<ClubLog, FeedView<ClubLog>> {
 private:
  using List = widgets::StatusList<ClubLog, FeedView<ClubLog>>;
  void Created() override;

  Injected<ClubLogManager> _log;

  BOOST_DESCRIBE_CLASS(ClubLogView, (List), (), (), (_log))
};

// Makes the cell for a T, on the same object, one of the feed.
template <class T>
class ClubMessageCell : public ListCell<ClubMessage> {
 public:
  bool Shows(const ClubMessage& entry) const override {
    return std::holds_alternative<T>(entry.content) && cell->Shows(std::get<T>(entry.content));
  }
  float HeightFor(const ClubMessage& entry, float width) const override {
    return cell->HeightFor(std::get<T>(entry.content), width);
  }
  void SetData(const ClubMessage& entry) override {
    Scope::Enter enter(cell->GetScope());
    cell->SetData(std::get<T>(entry.content));
  }

 private:
  Ref<ListCell<T>> cell;

  BOOST_DESCRIBE_CLASS(ClubMessageCell, (ListCell<ClubMessage>), (), (), (cell))
};

class ClubChatCell : public ClubMessageCell<social::SharedMessage> {
  BOOST_DESCRIBE_CLASS(ClubChatCell, (ClubMessageCell<social::SharedMessage>), (), (), ())
};
class ClubLogCell : public ClubMessageCell<ClubLog> {
  BOOST_DESCRIBE_CLASS(ClubLogCell, (ClubMessageCell<ClubLog>), (), (), ())
};
class ClubRewardCell : public ClubMessageCell<SharedReward> {
  BOOST_DESCRIBE_CLASS(ClubRewardCell, (ClubMessageCell<SharedReward>), (), (), ())
};

// The feed, on a panel that slides in. What is said while that is in counts as read; it goes when the player
// is out of the club.
class ClubMessageView : public widgets::StatusList<ClubMessage, FeedView<ClubMessage>> {
 private:
  using List = widgets::StatusList<ClubMessage, FeedView<ClubMessage>>;
  void Created() override;
  bool IsOwn(const ClubMessage& entry) const override;

  Ref<widgets::SlidingPanel> panel;
  Injected<ClubMessageManager> _feed;
  Injected<ClubGroupChatManager> _chat;
  Injected<ClubManager> _clubs;

  BOOST_DESCRIBE_CLASS(ClubMessageView, (List), (), (), (panel, _feed, _chat, _clubs))
};

}  // namespace tidewheel::club
