#pragma once

#include <deque>
#include <functional>
#include <iosfwd>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/task/cancel.h"
#include "engine/task/loop.h"

namespace tidewheel::server {

class Connection;
struct WireThread;

// Reaches a connection from the main thread. Does nothing once that has ended.
class ConnectionHandle {
 public:
  ConnectionHandle(std::weak_ptr<WireThread> thread, std::weak_ptr<Connection> connection)
      : _thread(std::move(thread)), _connection(std::move(connection)) {}
  void Tell(std::function<void(Connection&)> tell) const;

 private:
  std::weak_ptr<WireThread> _thread;
  std::weak_ptr<Connection> _connection;
};

// The server's end of an open websocket.
class Socket {
 public:
  explicit Socket(ConnectionHandle connection) : _connection(std::move(connection)) {}
  Socket(const Socket&) = delete;

  // On the virtual clock no time passes until the text has arrived. The line ends when too many are under
  // way.
  void Send(std::string text, std::function<void()> arrived = {});
  void Close();
  // Cuts the line in the middle of a message.
  void Break();
  bool IsEnding() const { return _isEnding; }

  std::function<void(const std::string& text)> received;
  std::function<void()> ended;

 private:
  friend class Connection;
  void Arrived();
  void End();

  ConnectionHandle _connection;
  std::deque<std::function<void()>> _underWay;  // what to do when each has arrived
  bool _isEnding = false;
  std::optional<Loop::Hold> _hold;
};

// It is read as it is sent, and comes whole when the file is deleted or replaced meanwhile.
struct FilePart {
  std::shared_ptr<std::ifstream> file;
  size_t first = 0, size = 0;
};

// A web request that awaits its answer. Where it goes without one, its line is cut.
class Exchange {
 public:
  Exchange(ConnectionHandle connection, std::string method, std::string host, std::string target,
           std::string cookies, std::string range, std::string body)
      : method(std::move(method)),
        host(std::move(host)),
        target(std::move(target)),
        cookies(std::move(cookies)),
        range(std::move(range)),
        body(std::move(body)),
        _connection(std::move(connection)) {}
  Exchange(const Exchange&) = delete;
  ~Exchange();

  using Headers = std::vector<std::pair<std::string, std::string>>;
  // At most one of these. A file comes in place of the bytes.
  void Answer(int status, std::string bytes, Headers headers = {{"Content-Type", "application/json"}},
              FilePart file = {});
  std::shared_ptr<Socket> OpenSocket();  // where the request doesn't ask for one, its line is cut

  // Cancelled when the client doesn't wait any more.
  CancelSource gone;
  double late = 0;  // how many seconds the answer is under way

  const std::string method, host, target, cookies, range, body;

 private:
  ConnectionHandle _connection;
  bool _isAnswered = false;
};

// Web requests and websockets on a port of this machine that others can't reach. The lines have a thread of
// their own; what comes is handed to the main thread, where all of this is used.
class Wire {
 public:
  using OnRequest = std::function<void(std::shared_ptr<Exchange>)>;

  // Port 0 is any free one. Throws a std::system_error when somebody else has the port.
  Wire(uint16_t port, OnRequest onRequest);
  ~Wire();  // cuts all lines

  uint16_t Port() const;

 private:
  std::shared_ptr<WireThread> _thread;
};

}  // namespace tidewheel::server
