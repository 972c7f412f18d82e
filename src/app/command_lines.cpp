#include "app/command_lines.h"

#include <poll.h>
#include <unistd.h>

#include <cerrno>
#include <cstdio>

namespace tidewheel::app {

std::optional<std::string> CommandLines::Next(bool wait) {
  for (;;) {
    size_t end = _read.find('\n');
    if (end == _read.npos && _ended) end = _read.size();
    if (end != _read.npos && !_read.empty()) {
      std::string line = _read.substr(0, end);
      _read.erase(0, end + 1);
      return line;
    }
    if (_ended) return std::nullopt;

    pollfd input{STDIN_FILENO, POLLIN, 0};
    int ready = poll(&input, 1, wait ? -1 : 0);
    if (ready == 0) return std::nullopt;
    char buffer[4096];
    ssize_t count = ready < 0 ? -1 : read(STDIN_FILENO, buffer, sizeof buffer);
    if (count > 0)
      _read.append(buffer, static_cast<size_t>(count));
    else if (count == 0 || errno != EINTR)
      _ended = true;
  }
}

void CommandLines::Answer(const std::string& line) {
  std::fputs((line + "\n").c_str(), stdout);
  std::fflush(stdout);
}

}  // namespace tidewheel::app
