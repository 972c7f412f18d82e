#include "cabinet/io/line_worker.h"

#include <poll.h>
#include <sys/eventfd.h>

#include "engine/base/log.h"

namespace tidewheel::cabinet {

LineWorker::LineWorker(Descriptor device, Framing framing)
    : _device(std::move(device)),
      _wakeUp(eventfd(0, EFD_NONBLOCK | EFD_CLOEXEC), "no wake-up for a device's worker"),
      _framing(std::move(framing)),
      _thread([this] { Run(); }) {}

void LineWorker::Wake() { eventfd_write(_wakeUp.Number(), 1); }

void LineWorker::Send(Bytes packet) {
  std::lock_guard lock(_mutex);
  _toSend.push_back(std::move(packet));
  Wake();
}

void LineWorker::SetRepeat(std::optional<Repeat> repeat) {
  std::lock_guard lock(_mutex);
  _repeat = std::move(repeat);
  Wake();
}

std::vector<Bytes> LineWorker::TakeReceived() {
  std::lock_guard lock(_mutex);
  return std::exchange(_received, {});
}

bool LineWorker::HasEnded() const {
  std::lock_guard lock(_mutex);
  return _hasEnded;
}

void LineWorker::CatchUp() {
  std::unique_lock lock(_mutex);
  _isAwaited = true;
  Wake();
  _caughtUp.wait(lock, [this] { return !_isAwaited || _hasEnded; });
}

size_t LineWorker::Stop() {
  if (_thread.joinable()) {
    std::unique_lock lock(_mutex);
    _stops = true;
    Wake();
    lock.unlock();
    _thread.join();
  }
  return _toSend.size() + _writing.size();
}

void LineWorker::Run() {
  try {
    while (RunOnce()) continue;
  } catch (const std::exception& failure) {
    LogError("LineWorker", "SerialThreadUpdate Exception:{}", failure.what());
  }
  std::lock_guard lock(_mutex);
  _hasEnded = true;
  _caughtUp.notify_all();
}

bool LineWorker::RunOnce() {
  int patience = -1;  // milliseconds
  bool isAwaited = false;
  {
    std::lock_guard lock(_mutex);
    if (_stops) return false;
    for (Bytes& packet : std::exchange(_toSend, {})) _writing.push_back(std::move(packet));
    if (_repeat) {
      Clock::time_point now = Clock::now();
      if (now >= _repeated + _repeat->period) {
        _repeated = now;
        if (_writing.empty() || _writing.back() != _repeat->packet) _writing.push_back(_repeat->packet);
      }
      auto left = std::chrono::ceil<std::chrono::milliseconds>(_repeated + _repeat->period - now);
      patience = static_cast<int>(left.count());
    }
    isAwaited = _isAwaited;
  }
  Write();

  auto wanted = static_cast<short>(_writing.empty() ? POLLIN : POLLIN | POLLOUT);
  pollfd awaited[] = {{_device.Number(), wanted, 0}, {_wakeUp.Number(), POLLIN, 0}};
  if (poll(awaited, 2, isAwaited ? 0 : patience) < 0) return errno == EINTR;
  eventfd_t wakeUps = 0;
  if (awaited[1].revents) eventfd_read(_wakeUp.Number(), &wakeUps);
  if (awaited[0].revents & ~POLLOUT) return Read();
  if (isAwaited) {
    std::lock_guard lock(_mutex);
    _isAwaited = false;
    _caughtUp.notify_all();
  }
  return true;
}

void LineWorker::Write() {
  while (!_writing.empty()) {
    Bytes& packet = _writing.front();
    ssize_t written = write(_device.Number(), packet.data(), packet.size());
    if (written < 0) {
      if (errno == EAGAIN || errno == EINTR) return;
      LogOnce(errno);
      return _writing.clear();
    }
    _lastError = 0;
    packet.erase(packet.begin(), packet.begin() + written);
    if (packet.empty()) _writing.pop_front();
  }
}

bool LineWorker::Read() {
  uint8_t bytes[1024];
  ssize_t count = read(_device.Number(), bytes, sizeof bytes);
  if (count <= 0) return count < 0 && (errno == EAGAIN || errno == EINTR);
  if (!_framing) return true;
  std::vector<Bytes> packets = _framing({bytes, static_cast<size_t>(count)});
  std::lock_guard lock(_mutex);
  for (Bytes& packet : packets) _received.push_back(std::move(packet));
  return true;
}

void LineWorker::LogOnce(int error) {
  if (std::exchange(_lastError, error) != error)
    LogError("LineWorker", "SerialThreadUpdate Exception:{}", std::generic_category().message(error));
}

}  // namespace tidewheel::cabinet
