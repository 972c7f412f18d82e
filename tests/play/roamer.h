#pragma once

#include <deque>
#include <map>
#include <random>
#include <set>

#include "tests/app/game.h"

namespace tidewheel::play {

// Roams the whole game as a curious player would: he taps, drags and types wherever he can, and prefers what
// he has tried least. He remembers that from one start of the game to the next.
class Roamer {
 public:
  explicit Roamer(uint64_t seed) : _random(seed) {}

  // These throw a std::runtime_error when the game has ended by itself.
  void Roam(app::Game& game);
  // Back to the lobby, with no window over it. Throws when he finds no way.
  void GoHome(app::Game& game);

  // The scenes and windows that he has been in, by their roots' names.
  const std::set<std::string>& Seen() const { return _seen; }
  // What he has used last, a line each.
  std::string Trail() const;

 private:
  struct Thing {
    enum class Kind { button, field, list };
    Kind kind;
    std::string path;
    size_t index;  // among those with its path
  };
  struct Screen {
    std::vector<Thing> things;
    std::string roots;
  };
  Screen Look(app::Game& game);
  bool Use(app::Game& game, const Thing& thing);
  // The first that he can reach, of those that he has tried least.
  bool UseOneOf(app::Game& game, std::vector<Thing> things);

  std::mt19937_64 _random;
  std::map<std::string, int> _tries;
  std::set<std::string> _seen;
  std::deque<std::string> _trail;
};

}  // namespace tidewheel::play
