#pragma once

#include <deque>
#include <map>
#include <random>
#include <set>

#include "tests/app/game.h"

namespace tidewheel::play {

// Roams the whole game as a curious player would: he taps, drags and types wherever he can. He prefers what
// he has tried least, and the ways that have led to such things. He remembers that from one start of the game
// to the next, and shares it with his friends.
class Roamer {
 public:
  struct Memory {
    int tries = 0;
    double promise = 0;  // the worth of what he could do next, the last time
  };
  struct Lore {
    std::map<std::string, Memory> things;
    std::set<std::string> seen;  // scenes, and the names of their roots, which the windows are
  };
  Roamer(uint64_t seed, Lore& lore) : _random(seed), _lore(lore) {}

  // These throw a std::runtime_error when the game has ended by itself, or he is in a dead end.
  void Roam(app::Game& game);
  // Back to the lobby, with no window over it.
  void GoHome(app::Game& game);
  // By way of the lobby into a game that none of them has seen. When there is none, he stays in the lobby.
  void TryNewGame(app::Game& game);

  // What he has used last, a line each.
  std::string Trail() const;

 private:
  struct Thing {
    enum class Kind { button, field, list };
    Kind kind;
    std::string path;
    size_t index;  // among those with its path
    Json rect;
    std::string name;  // by which he remembers it
    bool isTile;
  };
  struct Screen {
    std::vector<Thing> things;
    std::string scene, roots;
  };
  Screen Look(app::Game& game);
  double Worth(const Thing& thing);
  bool Use(app::Game& game, const Thing& thing);
  // Drags the list in which it lies out of sight.
  bool Fetch(app::Game& game, const Thing& thing, const std::vector<Thing>& things);
  void GoIn(app::Game& game, const Thing& tile);
  // The first that he can reach; none when there is none.
  const Thing* UseOneOf(app::Game& game, const std::vector<Thing>& things);

  std::mt19937_64 _random;
  Lore& _lore;
  std::string _last;
  int _idleSteps = 0;
  std::deque<std::string> _trail;
};

}  // namespace tidewheel::play
