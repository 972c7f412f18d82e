#pragma once

#include <optional>
#include <string>

namespace tidewheel::app {

// Lines from standard input, without keeping the game waiting; answers to standard output.
class CommandLines {
 public:
  // The next whole line; none when none has come within this time. Throws a std::length_error in place of one
  // that is too long to be a command.
  std::optional<std::string> Next(double seconds);
  bool HasEnded() const { return _ended && _read.empty(); }

  // False when nobody reads them any more.
  bool Answer(const std::string& line);

 private:
  std::string _read;
  size_t _searched = 0;  // so far, there is no line end in it
  bool _isTooLong = false, _ended = false;
};

}  // namespace tidewheel::app
