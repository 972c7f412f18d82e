#include "net/channel/consumer.h"

#include <algorithm>
#include <cmath>

#include "core/data/credentials.h"
#include "core/time/server_time.h"
#include "core/utils.h"
#include "engine/base/address.h"
#include "engine/base/log.h"
#include "engine/task/waits.h"

namespace tidewheel::net {
namespace {

constexpr int maxRetryAttempts = 16;
constexpr double retryInterval = 5, detectDuration = 3;                      // seconds
constexpr double pauseAfterLosses = 0.5, longestPause = 10, calmAfter = 30;  // seconds

std::string OrUnknown(const std::string& text) { return text.empty() ? "unknown" : text; }

// "wss://host:8443/cable?id=1" comes from "https://host:8443".
std::string OriginOf(std::string_view url) {
  return (url.starts_with("wss:") ? "https://" : "http://") + EncodeUrl(HostOf(url));
}

}  // namespace

void Consumer::Connect(std::string url, int timeout) {
  _reconnecting.Cancel();
  _url = std::move(url);
  _timeout = timeout;
  const double pause = _lastLoss + std::min(pauseAfterLosses * (_losses - 1), longestPause) - Time::Real();
  if (pause <= 0) return Open();
  Drop();
  _isClosed = false;
  _reconnecting = OpenAsync(pause);
}

void Consumer::Open() {
  Drop();
  _isClosed = false;
  _webSocket.Open(_url, {{"Origin", OriginOf(_url)}},
                  {.opened =
                       [this] {
                         _lastPing = Time::Real();  // the first is due from now on
                         _heartbeat = WatchHeartbeatAsync();
                       },
                   .message = [this](const std::string& text) { Receive(text); },
                   .closed =
                       [this](int code, const std::string& reason) {
                         LogWarning("Consumer", "closed: {} {}", code, reason);
                         CountLoss();
                         Drop();
                         _isClosed = true;
                         ForEach([&](auto& each) { each._onClose.Raise(code, reason); });
                       },
                   .failed =
                       [this](const WebSocketFailure& failure) {
                         HandleError({.code = failure.status ? failure.status : ChannelError::unknown,
                                      .message = OrUnknown(failure.statusText),
                                      .reason = OrUnknown(failure.error)});
                       }});
}

void Consumer::Drop() {
  _isConnected = false;
  _heartbeat.Cancel();
  _webSocket.Drop();
}

Task<> Consumer::OpenAsync(double pause) {
  co_await RealSeconds(pause);
  Open();
}

void Consumer::CountLoss() {
  const double now = Time::Real();
  if (now - std::exchange(_lastLoss, now) > calmAfter) _losses = 0;
  ++_losses;
}

Ref<ChannelSubscription> Consumer::Subscribe(std::string identifier) {
  if (Find(identifier) != _channels.end()) return {};
  _channels.push_back(std::make_unique<ChannelSubscription>(*this, std::move(identifier)));
  Ref<ChannelSubscription> subscription = _channels.back().get();
  Send("subscribe", subscription->Identifier());
  return subscription;
}

void Consumer::Unsubscribe(std::string_view identifier) {
  auto found = Find(identifier);
  if (found == _channels.end()) return;
  Send("unsubscribe", (*found)->Identifier());
  _channels.erase(found);
}

void Consumer::Send(std::string_view command, const std::string& identifier, const Json& data) {
  if (!_isConnected) return;
  Json frame = Json::Object({{"command", command}, {"identifier", identifier}});
  if (!data.IsNone()) frame.Set("data", data.Write());
  if (IsLogInfoOn()) LogInfo("Consumer", "send {}", core::WithoutCredentials(frame));
  _webSocket.Send(frame.Write());
}

void Consumer::Receive(const std::string& text) {
  Json frame;
  try {
    frame = Json::Parse(text);
  } catch (const JsonError& error) {
    return LogError("Consumer", "a message that is not JSON: {}", error.what());
  }
  const std::string type = frame["type"].Text(), identifier = frame["identifier"].Text();
  if (type == "ping") {
    _lastPing = Time::Real();
    if (const Json time = frame["message"]; time.Kind() == JsonKind::Integer)
      core::Utils::ServerTime().CatchUp(time.Integer());
    return;
  }
  if (IsLogInfoOn()) LogInfo("Consumer", "received {}", core::WithoutCredentials(frame));
  if (type == "welcome") {
    _isConnected = true;
    _retryCount = 0;
    for (auto& each : _channels) Send("subscribe", each->Identifier());
    return;
  }

  auto found = Find(identifier);
  if (found == _channels.end()) return;
  if (type == "reject_subscription") {
    auto rejected = std::move(*found);
    _channels.erase(found);
    rejected->_onReject.Send();
  } else if (type == "confirm_subscription") {
    (*found)->_onSubscribe.Send();
  } else {
    (*found)->_onMessage.Send(frame["message"]);
  }
}

Task<> Consumer::WatchHeartbeatAsync() {
  do {
    co_await RealSeconds(detectDuration);
  } while (static_cast<int>(Time::Real() - _lastPing) <= _timeout);
  HandleError({ChannelError::isSilent, "may disconnect from server", "lose heartbeat from server"});
}

void Consumer::HandleError(const ChannelError& error) {
  auto tell = [this](const ChannelError& error) {
    LogError("Consumer", "{} {}: {}", error.code, error.message, error.reason);
    ForEach([&](auto& each) { each._onError.Send(error); });
  };
  if (_isConnected) CountLoss();
  Drop();
  // Before anybody hears of it, who may connect anew.
  const bool isGivenUp = _retryCount >= maxRetryAttempts;
  if (isGivenUp) {
    _isClosed = true;
  } else {
    _reconnecting = ReconnectAsync();
  }
  tell(error);
  if (!isGivenUp) return;
  tell({ChannelError::isGivenUp, "encounter a fatal error, suggest restart the app",
        "can not connect to server"});
  _onReconnectFailed.Send();
}

Task<> Consumer::ReconnectAsync() {
  ++_retryCount;
  co_await RealSeconds(retryInterval * std::log(_retryCount + 1));
  while (!_network.IsReachable()) co_await RealSeconds(1);
  LogWarning("Consumer", "Reconnecting... times = {}", _retryCount);
  Open();
}

Consumer::Channels::iterator Consumer::Find(std::string_view identifier) {
  return std::ranges::find_if(_channels, [&](auto& each) { return each->Identifier() == identifier; });
}

// Whoever is told may subscribe and unsubscribe.
template <class F>
void Consumer::ForEach(F tell) {
  std::vector<Ref<ChannelSubscription>> all;
  for (auto& each : _channels) all.push_back(each.get());
  for (auto& each : all) {
    if (each) tell(*each);
  }
}

}  // namespace tidewheel::net
