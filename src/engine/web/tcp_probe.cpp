#include "engine/web/tcp_probe.h"

#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

#include <cerrno>
#include <system_error>

namespace tidewheel {

std::string ProbeTcp(const std::string& address, int port, std::string_view text) {
  sockaddr_in peer{.sin_family = AF_INET, .sin_port = htons(static_cast<uint16_t>(port))};
  if (inet_pton(AF_INET, address.c_str(), &peer.sin_addr) != 1)
    throw std::runtime_error(address + " is no IPv4 address");

  const int line = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
  const timeval patience{.tv_sec = 3};
  for (int way : {SO_SNDTIMEO, SO_RCVTIMEO}) setsockopt(line, SOL_SOCKET, way, &patience, sizeof patience);
  char answer[1024];
  const bool isSent = connect(line, reinterpret_cast<const sockaddr*>(&peer), sizeof peer) == 0 &&
                      send(line, text.data(), text.size(), MSG_NOSIGNAL) >= 0;
  const ssize_t received = isSent ? recv(line, answer, sizeof answer, 0) : -1;
  const int failure = errno;
  close(line);
  if (received < 0) throw std::system_error(failure, std::generic_category(), address);
  return {answer, static_cast<size_t>(received)};
}

}  // namespace tidewheel
