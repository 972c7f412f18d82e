#pragma once

#include <memory>
#include <vector>

#include "engine/web/network.h"
#include "engine/web/web_socket.h"
#include "net/channel/channel_subscription.h"

namespace tidewheel::net {

// The connection over which the server sends what nobody has asked for, by channels.
//
// When it breaks or falls silent it is opened again, after longer and longer pauses, and all channels are
// subscribed anew. One that the server closes properly stays closed. Where one after the other ends, whoever
// connects has to wait, too.
class Consumer : public Scoped {
 public:
  Consumer(IWebSocket& webSocket, INetwork& network) : _webSocket(webSocket), _network(network) {}
  ~Consumer() override { _webSocket.Drop(); }

  // In place of the connection before; the channels stay. After more than `timeout` seconds without a ping
  // the connection counts as lost.
  void Connect(std::string url, int timeout);

  // A channel is named by the text of a JSON object, {"channel":"Room","id":7}: the same in another order is
  // another channel. None when that one is subscribed already. Subscribed without a connection, it waits for
  // the next.
  Ref<ChannelSubscription> Subscribe(std::string identifier);
  void Unsubscribe(std::string_view identifier);

  // The server has closed the connection, or it is given up: there won't be another before Connect.
  bool IsClosed() const { return _isClosed; }

  // The server can't be reached, and no more attempts are made.
  Stream<Nothing> OnReconnectFailed() const { return _onReconnectFailed; }

 private:
  friend class ChannelSubscription;
  void Send(std::string_view command, const std::string& identifier, const Json& data = {});

  void Open();
  Task<> OpenAsync(double pause);
  void Drop();
  void CountLoss();
  void Receive(const std::string& text);
  Task<> WatchHeartbeatAsync();
  void HandleError(const ChannelError& error);
  Task<> ReconnectAsync();

  using Channels = std::vector<std::unique_ptr<ChannelSubscription>>;
  Channels::iterator Find(std::string_view identifier);
  template <class F>
  void ForEach(F tell);

  IWebSocket& _webSocket;
  INetwork& _network;
  std::string _url;
  int _timeout = 0;
  Channels _channels;
  Signal _onReconnectFailed;

  bool _isConnected = false, _isClosed = false;
  int _retryCount = 0;  // since the last welcome
  double _lastPing = 0;
  int _losses = 0;  // in quick succession
  double _lastLoss = 0;
  Task<> _heartbeat, _reconnecting;
};

}  // namespace tidewheel::net
