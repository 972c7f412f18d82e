#pragma once

#include "engine/stream/property.h"
#include "net/channel/action_cable_manager.h"
#include "net/session/game_sync_service.h"

namespace tidewheel::net {

// What the player sees of a broken connection.
class IConnectionNotices {
 public:
  virtual ~IConnectionNotices() = default;

  // For as long as the handle.
  virtual Subscription ShowReconnecting() = 0;
  // The connection can't be restored: a dialog, by which the player starts the game anew.
  virtual void OfferReboot() = 0;
};

// The channel of the game that the player is in: runs what the others there cause, and keeps the game in step
// with the server. It lives as long as that game's scene.
//
// The server names the channel by its events "subscribe_game_channel" and "unsubscribe_game_channel", and
// asks for a sync by "need_sync". Where it has closed the connection, it is asked how things stand, a few
// times if need be: it says then where to connect. A player whom it doesn't let listen can only leave.
class ActionCableGameClient : public Scoped, public IInitializable, public IDisposable {
 public:
  ActionCableGameClient(EventHandleMethodMap& events, Consumer& consumer, ActionCableManager& manager,
                        const ICurrentUser& currentUser, GameSyncService& gameSyncService,
                        IConnectionNotices& notices);
  void Initialize() override;
  void Dispose() override { Leave(); }

  // What the player does in the room. It is lost while there is no connection.
  void Send(std::string_view action, const Json& data = Json::Object());

  // From the moment that the server names the channel until it sends there, and whenever the connection is
  // lost.
  const ReadOnlyProperty<bool>& IsReconnecting() const { return _isReconnecting; }

 private:
  void Enter(const Json& info);
  void Lose();
  void Return();
  void Leave();
  void Receive(const Json& message);
  Task<> SyncAsync();
  Task<> SyncAgainAsync();
  Task<> ReturnAsync();

  EventHandleMethodMap& _events;
  Consumer& _consumer;
  ActionCableManager& _manager;
  const ICurrentUser& _currentUser;
  GameSyncService& _gameSyncService;
  IConnectionNotices& _notices;

  Ref<ChannelSubscription> _subscription;
  Property<bool> _isReconnecting;
  Subscription _reconnectingPanel;
  Task<> _returning;  // after the server has closed the line
  Task<> _repeating, _staying;
};

}  // namespace tidewheel::net
