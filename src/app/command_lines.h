#pragma once

#include <optional>
#include <string>

namespace tidewheel::app {

// Lines from standard input, without keeping the game waiting; answers to standard output.
class CommandLines {
 public:
  // The next whole line; none when there is none yet. With `wait`, it waits for one.
  std::optional<std::string> Next(bool wait);
  bool HasEnded() const { return _ended && _read.empty(); }
  void Answer(const std::string& line);

 private:
  std::string _read;
  bool _ended = false;
};

}  // namespace tidewheel::app
