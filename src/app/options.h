#pragma once

#include <optional>
#include <string>

#include "engine/draw/frame.h"

namespace tidewheel::app {

// What the game was started with.
struct Options {
  bool drive = false;  // no window: commands come from standard input (see Driver)
  std::string server;  // the address to play on; none: the sample server, inside the program
  std::string data;    // where preferences, cache and files go; none: the user's own folders
  bool fast = false;   // the clock: frames run as quickly as they can, not as time passes
  int width = frameLong, height = frameShort;
  std::optional<uint64_t> seed;       // for all that is left to chance
  std::string scene = "shell/login";  // the first one, by its key: "demo/main"
  bool cabinet = false;               // an arcade cabinet: nobody signs in, and it keeps its data apart
  bool dev = false;                   // tells in its log what happens, and has the developers' tools
  std::optional<bool> recording;      // sets the player's switch for filming big wins
  bool help = false;                  // only prints the options

  // Throws std::invalid_argument, which says what is wrong.
  static Options Parse(int count, const char* const* arguments);
  static const char* Help();
};

}  // namespace tidewheel::app
