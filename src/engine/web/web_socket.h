#pragma once

#include <deque>
#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "engine/task/loop.h"
#include "engine/task/scope.h"
#include "engine/web/web_request.h"

namespace tidewheel {

struct WebSocketFailure {
  std::string error;
  // What the server answered, where it refused to open a websocket.
  int status = 0;
  std::string statusText;
};

// One connection at a time, over TLS or plain, as the address says. Who wants it back after its end opens it
// anew.
class IWebSocket {
 public:
  // What happens to a connection, in its order, and never within a call to the socket. `closed` or `failed`
  // is the last of it.
  struct Handlers {
    std::function<void()> opened;
    std::function<void(std::string text)> message;
    std::function<void(int code, const std::string& reason)> closed;  // properly, by whichever side
    std::function<void(const WebSocketFailure& failure)> failed;
  };

  virtual ~IWebSocket() = default;

  // Drops the connection before. Throws std::invalid_argument when the address is neither ws nor wss.
  virtual void Open(std::string url, WebFields headers, Handlers handlers) = 0;
  // Only an open connection takes a text.
  virtual void Send(std::string text) = 0;
  // What was sent before still goes out; what is on its way here may be lost.
  virtual void Close(int code = 1000) = 0;
  // Closes it, and calls none of its handlers any more.
  virtual void Drop() = 0;
};

// Works on a thread of its own. A message of more than 8 MB ends the connection as failed.
class WebSocket : public IWebSocket, public Scoped {
 public:
  WebSocket();
  ~WebSocket() override;

  void Open(std::string url, WebFields headers, Handlers handlers) override;
  void Send(std::string text) override;
  void Close(int code = 1000) override;
  void Drop() override;

  // For the virtual clock: from now on it stands still until the other side has read what was sent. To know
  // that, a ping follows each text.
  void HoldUntilRead() { _holdsUntilRead = true; }

 private:
  class Connection;
  struct Thread;
  // The main thread's side of a connection: what comes from it is dropped once this is gone.
  struct Session {
    Handlers handlers;
    std::optional<Loop::Hold> hold = std::make_optional<Loop::Hold>();  // while it opens or closes
    std::deque<Loop::Hold> unread{};
    bool isOver = false;
  };

  std::unique_ptr<Thread> _thread;
  std::shared_ptr<Connection> _connection;
  std::shared_ptr<Session> _session;
  bool _holdsUntilRead = false;
};

}  // namespace tidewheel
