#include "net/channel/action_cable_manager.h"

#include <stdexcept>

#include "core/data/cipher.h"

namespace tidewheel::net {
namespace {

constexpr int longestSilence = 30;  // seconds

}  // namespace

ActionCableManager::ActionCableManager(EventHandleMethodMap& events, EventQueueRunner& eventRunner,
                                       Consumer& consumer, const ICurrentUser& currentUser,
                                       const Settings& settings)
    : _events(events),
      _eventRunner(eventRunner),
      _consumer(consumer),
      _currentUser(currentUser),
      _settings(settings) {}

void ActionCableManager::Initialize() {
  auto connect = [this](const Json& event) {
    const std::string id = core::ToBase64(_settings.idPrefix + std::to_string(_currentUser.UserId()));
    _consumer.Connect(event["cable_url"].Text() + "?id=" + id, longestSilence);
  };
  auto subscribe = [this](const Json& event) {
    Ref<ChannelSubscription> subscription = CreateSubscription(event);
    if (!subscription) return;
    auto lasting = std::make_shared<EventHandleMethodMap>();  // nobody sends it again after a change of scene
    lasting->outlivesScenes = true;
    auto run = [=, this](const Json& message) { _eventRunner.RunAsync(message, lasting).Forget(); };
    subscription->OnMessage().Subscribe(run).EndWith(*this);
    subscription->OnSubscribe().Subscribe([this] { _onReturn.Send(); }).EndWith(*this);
  };
  _events.Register("connect_cable", {*this, connect});
  _events.Register("subscribe_channel", {*this, subscribe});
  _events.Register("unsubscribe_channel", {*this, [this](const Json& event) { Unsubscribe(event); }});
}

Ref<ChannelSubscription> ActionCableManager::CreateSubscription(const Json& info) {
  Json channel = Json::Object({{"channel", info["channel"].Text()}});
  for (auto [key, value] : info["params"].Members()) {
    if (key == "channel") {
      throw std::invalid_argument("The name 'channel' is not allowed to use as a param key.");
    }
    channel.Set(key, value);
  }
  return _consumer.Subscribe(channel.Write());
}

void ActionCableManager::Unsubscribe(const Json& info) { _consumer.Unsubscribe(info["identifier"].Text()); }

}  // namespace tidewheel::net
