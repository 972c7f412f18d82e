#pragma once

#include "account/current_user.h"
#include "account/settings/broadcast_settings.h"
#include "engine/stream/observable_list.h"
#include "engine/stream/subject.h"
#include "net/events/newest.h"
#include "shell/dialogs/dialog_window.h"
#include "shell/resources/game_object_factory.h"
#include "social/broadcasts/broadcast_message.h"
#include "social/data_container.h"

namespace tidewheel::social {

// The oldest first.
using BroadcastHistory = ObservableList<SharedBroadcast>;

bool HasUnread(const BroadcastHistory& history);

// Keeps the latest broadcasts of both kinds, tells of new ones, and posts the player's own.
class BroadcastManager : public DataContainer {
 public:
  BroadcastManager(net::EventHandleMethodMap& events, const net::EventQueueRunner& runner,
                   net::EventQueueHttpClient& httpClient, account::BroadcastSettings& settings,
                   account::CurrentUser& user, shell::DialogWindow::Factory& dialogs,
                   shell::GameObjectFactory& objects, const net::ActionCableManager& cable);

  const BroadcastHistory& SystemHistoryMessages() const { return _system; }
  const BroadcastHistory& UserHistoryMessages() const { return _users; }

  // Those of the kinds that the player wants to see, once their pictures have had time to come.
  const Stream<SharedBroadcast>& OnNewMessage() const { return _newMessage; }

  // Checks the text, has him confirm the cost, and pays. Whether it has been posted; if not, he knows why.
  Task<bool> PostUserBroadcastMessageAsync(std::string content);

 private:
  Task<> LoadAsync() override;
  void InitHistory(const Json& notifications);
  Task<> ReceiveAsync(SharedBroadcast message);
  Task<bool> ConfirmCostAsync();

  BroadcastHistory& HistoryOf(const BroadcastMessage& message) {
    return message.IsOfUser() ? _users : _system;
  }

  const net::EventQueueRunner& _runner;
  net::EventQueueHttpClient& _httpClient;
  account::BroadcastSettings& _settings;
  account::CurrentUser& _user;
  shell::DialogWindow::Factory& _dialogs;
  shell::GameObjectFactory& _objects;
  BroadcastHistory _system, _users;
  double _historyTold = 0;  // when
  net::Newest _toldHistory, _toldCost;
  Subject<SharedBroadcast> _newMessage;
};

}  // namespace tidewheel::social
