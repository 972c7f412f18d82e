#pragma once

#include <string>

namespace tidewheel::shell {

// What a player reads when the server fails.
struct FailureWords {
  std::string title, content;
};
// These, unless his device is full: then neither the game nor a server inside of it can keep anything.
FailureWords OrDeviceIsFull(FailureWords usual);
FailureWords WordsOfServerError(int status);

}  // namespace tidewheel::shell
