#pragma once

#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

#include <algorithm>
#include <string>
#include <utility>

namespace tidewheel::net {

// The other end of the line, which speaks in bytes.
class Peer {
 public:
  Peer() {
    sockaddr_in address{.sin_family = AF_INET, .sin_port = 0, .sin_addr = {htonl(INADDR_LOOPBACK)}};
    socklen_t size = sizeof address;
    bind(_listener, reinterpret_cast<sockaddr*>(&address), size);
    listen(_listener, 8);
    getsockname(_listener, reinterpret_cast<sockaddr*>(&address), &size);
    port = ntohs(address.sin_port);
  }
  ~Peer() {
    Close();
    close(_listener);
  }

  void Accept() { _line = accept(_listener, nullptr, nullptr); }
  void Send(const std::string& bytes) { send(_line, bytes.data(), bytes.size(), MSG_NOSIGNAL); }
  std::string Receive() {
    std::string bytes(1 << 20, '\0');
    bytes.resize(static_cast<size_t>(std::max<ssize_t>(0, recv(_line, bytes.data(), bytes.size(), 0))));
    return bytes;
  }
  void Close() { close(std::exchange(_line, -1)); }

  uint16_t port = 0;

 private:
  int _listener = socket(AF_INET, SOCK_STREAM, 0), _line = -1;
};

}  // namespace tidewheel::net
