#pragma once

#include <chrono>
#include <condition_variable>
#include <deque>
#include <functional>
#include <mutex>
#include <optional>
#include <thread>

#include "cabinet/control/bytes.h"
#include "cabinet/io/descriptor.h"

namespace tidewheel::cabinet {

// Cuts what is read into packets. It keeps what it has of the next one from call to call.
using Framing = std::function<std::vector<Bytes>(std::span<const uint8_t> read)>;

// The thread that reads and writes an open device. It sleeps until there is something to do.
class LineWorker {
 public:
  struct Repeat {
    Bytes packet;
    std::chrono::microseconds period;
  };

  // The device must not block. Without a framing, what is read is dropped.
  LineWorker(Descriptor device, Framing framing);
  ~LineWorker() { Stop(); }

  void Send(Bytes packet);
  void SetRepeat(std::optional<Repeat> repeat);
  std::vector<Bytes> TakeReceived();
  // The device can't be read any more.
  bool HasEnded() const;
  // Waits until it has read all that the device has, and written all that the device takes.
  void CatchUp();
  // Gives how many packets were not written.
  size_t Stop();

 private:
  using Clock = std::chrono::steady_clock;
  void Wake();
  void Run();
  bool RunOnce();
  void Write();
  bool Read();
  void LogOnce(int error);

  Descriptor _device, _wakeUp;

  // The worker's own.
  Framing _framing;
  std::deque<Bytes> _writing;
  Clock::time_point _repeated = Clock::now();
  int _lastError = 0;

  mutable std::mutex _mutex;  // for all below
  std::condition_variable _caughtUp;
  std::vector<Bytes> _toSend, _received;
  std::optional<Repeat> _repeat;
  bool _stops = false, _hasEnded = false, _isAwaited = false;

  std::thread _thread;
};

}  // namespace tidewheel::cabinet
