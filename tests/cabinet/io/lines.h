/*
 * Turns hex text into bytes and plays the far side of a serial line for code that opens COM1.
 */
#pragma once

#include <fcntl.h>
#include <poll.h>

#include <cstdlib>
#include <sstream>

#include "cabinet/control/bytes.h"
#include "cabinet/io/descriptor.h"

namespace tidewheel::cabinet {

// "FA 00 71"
inline Bytes Hex(const std::string& text) {
  Bytes bytes;
  std::istringstream words(text);
  // Stops at the first word that is not hex and keeps the bytes before it.
  for (int byte = 0; words >> std::hex >> byte;) bytes.push_back(static_cast<uint8_t>(byte));
  return bytes;
}

// The device's end of the serial port COM1: a pseudo-terminal.
class FarEnd {
 public:
  FarEnd() : _end(posix_openpt(O_RDWR | O_NOCTTY | O_CLOEXEC), "no pseudo-terminal") {
    unlockpt(_end.Number());
    // The port is found through the environment, so a FarEnd must exist before the port is opened.
    setenv("TIDEWHEEL_COM1", ptsname(_end.Number()), 1);
  }
  ~FarEnd() { unsetenv("TIDEWHEEL_COM1"); }

  bool Write(const Bytes& bytes) {
    return write(_end.Number(), bytes.data(), bytes.size()) == std::ssize(bytes);
  }
  // Fewer when nothing comes for five seconds.
  Bytes Read(size_t count) {
    Bytes bytes;
    pollfd awaited{_end.Number(), POLLIN, 0};
    // The five seconds begin anew with each byte.
    for (uint8_t byte = 0;
         bytes.size() < count && poll(&awaited, 1, 5000) > 0 && read(awaited.fd, &byte, 1) == 1;)
      bytes.push_back(byte);
    return bytes;
  }
  void HangUp() { _end = {}; }

 private:
  Descriptor _end;
};

}  // namespace tidewheel::cabinet
