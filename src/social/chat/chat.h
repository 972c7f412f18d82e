#pragma once

#include <set>

#include "account/current_user_info.h"
#include "engine/stream/sorted_list.h"
#include "social/chat/chat_message.h"
#include "social/chat/chat_service.h"

namespace tidewheel::social {

class ChatEventDispatcher;

enum class ChatType { Private, Group };

struct ChatParticipant {
  int64_t Id = 0;
  std::string Nickname, Avatar;

  static constexpr JsonKey JsonKeys[] = {{"Id", "id"}, {"Nickname", "nickname"}, {"Avatar", "avatar"}};
};
BOOST_DESCRIBE_STRUCT(ChatParticipant, (), (Id, Nickname, Avatar))

using ChatParticipants = std::vector<ChatParticipant>;

// One conversation: of two players, a group, a club or a game. While it lives, the server's events about it
// reach it by the dispatcher.
class Chat : public Scoped {
 public:
  class Factory;

  Chat(int64_t chatId, const account::CurrentUserInfo& player, ChatService& service);

  int64_t ChatId() const { return _chatId; }
  int64_t LauncherId() const { return _launcherId; }
  const ReadOnlyProperty<std::string>& Title() const { return _title; }
  const ReadOnlyProperty<ChatType>& Type() const { return _type; }
  const ReadOnlyProperty<int64_t>& UpdatedAt() const { return _updatedAt; }

  const ReadOnlyProperty<ChatParticipants>& Participants() const { return _participants; }
  bool HasParticipant(int64_t userId) const;
  // All but the player.
  ChatParticipants Others() const;
  // Whom it is shown by: all of a group, the partner of a private one. Now, and when that may have changed.
  Stream<ChatParticipants> Members() const;

  // The oldest first.
  const ObservableList<SharedMessage>& Messages() const { return _messages; }
  // Those that come and are the newest, unlike a page of older ones.
  Stream<SharedMessage> NewestAdded() const;
  // The id of the last that the player has read, and how many others have written since.
  const ReadOnlyProperty<int64_t>& ReadTo() const { return _readTo; }
  const ReadOnlyProperty<int>& UnreadMessageCount() const { return _unreadCount; }

  // It is listed at once, and stays until the server has taken it: one that has failed can be sent again.
  // When no answer comes, the newest messages tell first whether it is among them.
  void PostMessage(std::string content);
  void PostMessage(const SharedMessage& message);
  // Asks for a page of older ones, unless it is doing so.
  void FetchMoreMessages();
  // Asks for the newest, where some may never have come.
  void FetchLatest();
  void MarkReadAll();

  // What the server tells. Messages that it has already, or that are of another conversation, are left out.
  void SyncFromRawData(const Json& conversation);
  void SyncMessages(std::vector<SharedMessage> messages);
  // The same for the latest page. Where it doesn't join the older ones that are here, some may be missing
  // between: then these go, and are fetched anew when the player wants them.
  void SyncLatest(std::vector<SharedMessage> page);
  // Whether a single one comes so late that others may be missing between it and those that are here: it is
  // fetched with them.
  bool WouldLeaveGap(const ChatMessage& message) const {
    return message.Id < _pagedTo && message.Id < *_confirmedIds.begin();
  }
  // What only an earlier object of this conversation knows: how far the player has read, and what he has
  // written that the server hasn't got.
  void TakeOver(const Chat& earlier);
  void HandleAddParticipants(const ChatParticipants& joined);
  void HandleKickUsers(const std::vector<int64_t>& userIds);
  // Without one, it goes by the names of the others.
  void UpdateTitle(std::string title);

 private:
  // The page before that message, or the newest.
  Task<bool> FetchPage(int64_t end, net::RunFromServerCallbacks callbacks);
  void Send(const SharedMessage& message);
  Task<> LookUpAsync(SharedMessage message, bool sendsAgain);
  void CountUnread();

  int64_t _chatId, _launcherId = 0;
  const account::CurrentUserInfo& _player;
  ChatService& _service;

  Property<std::string> _title;
  Property<ChatType> _type;
  Property<int64_t> _updatedAt, _readTo;
  Property<ChatParticipants> _participants;
  SortedList<SharedMessage> _messages;
  std::set<int64_t> _confirmedIds;
  int64_t _pagedTo = 0;  // the newest of the latest page
  Property<int> _unreadCount;
  Task<bool> _fetching;
};

class Chat::Factory : public Scoped {
 public:
  Factory(account::CurrentUserInfo& player, ChatService& service, ChatEventDispatcher& dispatcher)
      : _player(player), _service(service), _dispatcher(dispatcher) {}

  Owned<Chat> Create(int64_t chatId);

 private:
  account::CurrentUserInfo& _player;
  ChatService& _service;
  ChatEventDispatcher& _dispatcher;
};

// Whose conversation a message list and an input line are about.
class IChatDataSource {
 public:
  virtual ~IChatDataSource() = default;
  // May be none.
  virtual const ReadOnlyProperty<Ref<Chat>>& CurrentChat() const = 0;
};

}  // namespace tidewheel::social
