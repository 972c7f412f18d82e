#pragma once

#include <map>
#include <set>

#include "net/events/event_handle_method_map.h"
#include "net/events/newest.h"
#include "shell/dialogs/dialog_window.h"
#include "social/chat/chat.h"
#include "social/data_container.h"

namespace tidewheel::social {

// The player's private and group conversations, and the one that is open. It counts what he hasn't read.
//
// What the server tells never takes him away from the open one, unless he has asked for another or it has
// ended.
class ChatManager : public DataContainer, public IChatDataSource {
 public:
  ChatManager(net::EventHandleMethodMap& events, ChatService& service, Chat::Factory& chats,
              account::CurrentUserInfo& player, const net::ActionCableManager& cable,
              shell::DialogWindow::Factory& dialogs, const net::EventQueueHttpClient& httpClient);

  // The latest first, as of the last time that one came or went.
  const ObservableList<Ref<Chat>>& ChatRepo() const { return _repo; }

  const ReadOnlyProperty<Ref<Chat>>& CurrentChat() const override { return _current; }
  void SetCurrentChat(Ref<Chat> chat) { _current.Set(chat); }
  void SelectFirst();

  // Founds a group with these, and opens it. When no answer comes, the list tells whether there is one; only
  // then he is asked whether to try again.
  Task<> BuildGroupAsync(std::vector<int64_t> userIds);

  // Opens the conversation with that player: at once, or when the server has built one. Where there can be
  // none, the player is told, and the one that was open before still is.
  enum class Outcome { Opened, Refused, NoTarget };
  Task<Outcome> FindOrBuildPrivateChat(std::string targetUserId);

 private:
  Task<> LoadAsync() override;
  // The first that the event names is opened, if that is wanted.
  void SyncConversations(const Json& event, bool opensIt);
  void HandleQuitChat(int64_t chatId);
  // For each event that changes one: when nobody knows which is the newest, the list is asked for.
  void Compare();
  // Asks the server whether he is in that group.
  void Check(int64_t chatId);
  bool SelectPrivate(int64_t userId);  // false: there is none
  Chat* FindNewGroup(const std::set<int64_t>& before, const std::vector<int64_t>& userIds) const;
  void CountUnread();

  ChatService& _service;
  Chat::Factory& _factory;
  const account::CurrentUserInfo& _player;
  shell::DialogWindow::Factory& _dialogs;
  std::map<int64_t, Owned<Chat>> _chats;
  SortedList<Ref<Chat>> _repo;
  Property<Ref<Chat>> _current;
  std::map<int64_t, net::Booking> _left;  // groups, and when he heard that he was out
  net::Newest _told;
};

}  // namespace tidewheel::social
