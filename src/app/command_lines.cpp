/*
 * Reads commands from standard input, one to a line, and writes the answers to standard output.
 * Input whose line hasn't ended yet stays in `_read` from one call of Next to the following one.
 */
#include "app/command_lines.h"

#include <poll.h>
#include <unistd.h>

#include <cerrno>
#include <cstdio>
#include <stdexcept>
#include <utility>

namespace tidewheel::app {
namespace {

constexpr size_t longest = 16 << 20;

}  // namespace

std::optional<std::string> CommandLines::Next(double seconds) {
  for (;;) {
    size_t end = _read.find('\n', _searched);
    // At the end of input, the last line counts without a newline too.
    if (end == _read.npos && _ended) end = _read.size();
    if (end != _read.npos && !_read.empty()) {
      std::string line = _read.substr(0, end);
      _read.erase(0, end + 1);
      _searched = 0;
      if (std::exchange(_isTooLong, false)) throw std::length_error("a command can't have more than 16 MB");
      return line;
    }
    if (_ended) return std::nullopt;
    if (_read.size() > longest) {
      _isTooLong = true;
      // One character stays, so that even at the end of input the line isn't taken for an empty
      // rest. The error is thrown once the line has ended, and the commands after it stay whole.
      _read.resize(1);
    }
    _searched = _read.size();

    pollfd input{STDIN_FILENO, POLLIN, 0};
    // Each turn waits anew, so a line that comes in pieces can take longer than `seconds`.
    int ready = poll(&input, 1, static_cast<int>(seconds * 1000));
    if (ready == 0 || (ready < 0 && errno == EINTR)) return std::nullopt;
    char buffer[1 << 16];
    ssize_t count = read(STDIN_FILENO, buffer, sizeof buffer);
    if (count > 0)
      _read.append(buffer, static_cast<size_t>(count));
    else if (count == 0 || errno != EINTR)
      _ended = true;
  }
}

bool CommandLines::Answer(const std::string& line) {
  return std::fputs((line + "\n").c_str(), stdout) >= 0 && std::fflush(stdout) == 0;
}

}  // namespace tidewheel::app
