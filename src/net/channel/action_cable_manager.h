#pragma once

#include "engine/inject/container.h"
#include "net/channel/consumer.h"
#include "net/current_user.h"
#include "net/events/event_queue_runner.h"

namespace tidewheel::net {

// Connects to the channels of the server when it says so, and runs the events that come over them, by the
// server's events "connect_cable", "subscribe_channel" and "unsubscribe_channel".
class ActionCableManager : public Scoped, public IInitializable {
 public:
  struct Settings {
    std::string idPrefix;  // shared with the server: it knows a player's connection by it

    static constexpr JsonKey JsonKeys[] = {{"idPrefix", "cable_prefix"}};
  };

  ActionCableManager(EventHandleMethodMap& events, EventQueueRunner& eventRunner, Consumer& consumer,
                     const ICurrentUser& currentUser, const Settings& settings);
  void Initialize() override;

  // For {"channel": name, "params": {…}}; none when that channel is subscribed already. A param "channel"
  // throws std::invalid_argument.
  Ref<ChannelSubscription> CreateSubscription(const Json& info);
  // For {"identifier": {"channel": name, …the params}}.
  void Unsubscribe(const Json& info);

  // The server speaks to the player from now on, at the start or after a break. He may have missed what has
  // happened since he was told of something.
  Stream<Nothing> OnReturn() const { return _onReturn; }

 private:
  EventHandleMethodMap& _events;
  EventQueueRunner& _eventRunner;
  Consumer& _consumer;
  const ICurrentUser& _currentUser;
  const Settings& _settings;
  Signal _onReturn;
};
BOOST_DESCRIBE_STRUCT(ActionCableManager::Settings, (), (idPrefix))

}  // namespace tidewheel::net
