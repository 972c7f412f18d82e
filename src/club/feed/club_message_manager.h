#pragma once

#include <variant>

#include "club/feed/club_log_manager.h"
#include "club/rewards/club_rewards.h"
#include "social/chat/independent_chat_manager.h"

namespace tidewheel::club {

// Keeps the club's conversation.
class ClubGroupChatManager : public social::IndependentChatManager, public IInClubCountableUnread {
 public:
  ClubGroupChatManager(social::Chat::Factory& chats, net::EventHandleMethodMap& events,
                       const net::ActionCableManager& cable)
      : IndependentChatManager(chats, events, cable, "set_club_conversation") {}

  const ReadOnlyProperty<int>& TotalUnreadCount() const override {
    return IndependentChatManager::TotalUnreadCount();
  }
};

// An entry of the feed.
struct ClubMessage {
  enum class Source { Log, Wall, Loot, Chat };

  int64_t timestamp = 0;
  Source source = Source::Log;
  int64_t id = 0;
  std::variant<social::SharedMessage, ClubLog, SharedReward> content;
};

// The club's talk, its log and its rewards in one timeline.
class ClubMessageManager : public Scoped {
 public:
  ClubMessageManager(ClubGroupChatManager& chat, ClubLogManager& log, ClubWallRewardsManager& wall,
                     ClubLootManager& loot);

  const ObservableList<ClubMessage>& Messages() const { return _messages; }
  // Older texts, and the next page of the log.
  void LoadMore();
  void MarkRead();

 private:
  struct Timeline : SortedList<ClubMessage> {
    using SortedList::Replace;
    using SortedList::SortedList;
  };

  // In place of all that has come from that source.
  template <class T>
  Subscription Merge(ClubMessage::Source source, const ObservableList<T>& items);

  ClubGroupChatManager& _chat;
  ClubLogManager& _log;
  Timeline _messages;
  Subscription _talk;
};

}  // namespace tidewheel::club
