#include "net/packets/qel_client.h"

#include <arpa/inet.h>
#include <sys/socket.h>
#include <sys/time.h>
#include <unistd.h>

#include <system_error>

#include "engine/task/worker.h"

namespace tidewheel::net {
namespace {

constexpr timeval longestConnecting{.tv_sec = 10, .tv_usec = 0};
constexpr size_t chunkSize = 64 << 10;
constexpr int mostChunks = 16;  // in one update, however much the server sends

[[noreturn]] void Throw(int error, const std::string& address) {
  throw std::system_error(error, std::generic_category(), "connecting to " + address);
}

bool IsBroken(int error) { return error != EAGAIN && error != EWOULDBLOCK && error != EINTR; }

}  // namespace

struct QelClient::Line {
  Line(const std::string& address, uint16_t port) {
    sockaddr_in to{.sin_family = AF_INET, .sin_port = htons(port), .sin_addr = {}, .sin_zero = {}};
    if (inet_pton(AF_INET, address.c_str(), &to.sin_addr) != 1) Throw(EINVAL, address);
    handle = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
    if (handle < 0) Throw(errno, address);
    setsockopt(handle, SOL_SOCKET, SO_SNDTIMEO, &longestConnecting, sizeof longestConnecting);
    if (connect(handle, reinterpret_cast<sockaddr*>(&to), sizeof to) == 0) return;
    const int error = errno;
    close(handle);
    Throw(error == EINPROGRESS ? ETIMEDOUT : error, address);
  }
  Line(const Line&) = delete;
  ~Line() { close(handle); }

  int handle = -1;
};

QelClient::QelClient() = default;
QelClient::~QelClient() = default;

Task<> QelClient::ConnectAsync(std::string address, uint16_t port) {
  Close();
  auto open = [address, port] { return std::make_unique<Line>(address, port); };
  _line = co_await OnWorker(open).With(_connecting.Token());
  _onAccept.Send();
}

bool QelClient::Send(std::string_view bytes) {
  if (!_line) return false;
  _unsent += bytes;
  const ssize_t count = send(_line->handle, _unsent.data(), _unsent.size(), MSG_DONTWAIT | MSG_NOSIGNAL);
  if (count < 0) return !IsBroken(errno);
  _unsent.erase(0, static_cast<size_t>(count));
  return true;
}

void QelClient::Update() {
  if (!_unsent.empty()) Send({});
  const Ref<QelClient> self = this;  // whoever receives may end it
  char bytes[chunkSize];
  for (int chunk = 0; chunk < mostChunks && self && _line; ++chunk) {
    const ssize_t count = recv(_line->handle, bytes, sizeof bytes, MSG_DONTWAIT);
    if (count > 0) {
      _onReceive.Send({bytes, static_cast<size_t>(count)});
    } else {
      if (count == 0 || IsBroken(errno)) Close();
      return;
    }
  }
}

void QelClient::Close() {
  std::exchange(_connecting, {}).Cancel();
  if (!_line) return;
  _line = nullptr;
  _unsent.clear();
  _onClose.Send();
}

}  // namespace tidewheel::net
