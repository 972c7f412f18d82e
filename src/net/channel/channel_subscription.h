#pragma once

#include <string>
#include <string_view>

#include "engine/json/json.h"
#include "engine/stream/event.h"

namespace tidewheel::net {

class Consumer;

// What became of the connection: the status with which the server refused it, or one of these.
struct ChannelError {
  static constexpr int unknown = -1, isGivenUp = -100, isSilent = -101;

  int code = unknown;
  std::string message, reason;
};

// A channel of the server that the client listens to. It is gone once it is unsubscribed, or the server has
// rejected it.
class ChannelSubscription : public Tracked {
 public:
  ChannelSubscription(Consumer& consumer, std::string identifier)
      : _consumer(consumer), _identifier(std::move(identifier)) {}

  const std::string& Identifier() const { return _identifier; }

  // Sends {…data, "action": action}. What is sent while there is no connection is lost.
  void Perform(std::string_view action, const Json& data = Json::Object()) const;

  // The server sends from now on; again after each reconnection.
  Stream<Nothing> OnSubscribe() const { return _onSubscribe; }
  Stream<Nothing> OnReject() const { return _onReject; }
  Stream<Json> OnMessage() const { return _onMessage; }
  // The connection is lost. It will be opened again, unless it is given up.
  Stream<ChannelError> OnError() const { return _onError; }
  // The server has closed the connection, and it stays closed.
  Stream<std::tuple<int, std::string>> OnClose() const { return _onClose; }

 private:
  friend class Consumer;

  Consumer& _consumer;
  std::string _identifier;
  Signal _onSubscribe, _onReject;
  Subject<Json> _onMessage;
  Subject<ChannelError> _onError;
  Event<int, std::string> _onClose;
};

}  // namespace tidewheel::net
