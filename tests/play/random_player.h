#pragma once

#include <random>
#include <string>
#include <vector>

#include "tests/app/game.h"

namespace tidewheel::play {

// Plays a slot machine by random taps, whatever comes.
class RandomPlayer {
 public:
  // The game is killed after so many commands, in the midst of the next.
  RandomPlayer(app::Game& game, std::mt19937_64& random, uint64_t commands = UINT64_MAX)
      : _game(game), _random(random), _commandsLeft(commands) {}

  // Thrown then by all that follows.
  struct Killed {};
  bool isMortal = true;  // otherwise it waits until he is again

  // Goes to the machine, wherever he is.
  void Enter();
  // Taps anything, and waits up to two seconds.
  void Play();
  // Until the next one could begin.
  void EndBet();
  void Advance(double seconds);

  Json Do(const Json& command);
  // What is shown at the end of this path. Tap tells whether it was possible.
  bool Tap(const std::string& path, double hold = 0);
  std::string Read(const std::string& path);
  int64_t ReadNumber(const std::string& path);

 private:
  struct Screen {
    std::vector<std::string> windows, bars;  // the paths of their buttons
    bool isMachine = false, canSpin = false;
  };
  Screen Look();
  void TapOneOf(const std::vector<std::string>& buttons);
  bool OneIn(unsigned times) { return _random() % times == 0; }

  app::Game& _game;
  std::mt19937_64& _random;
  uint64_t _commandsLeft;
};

}  // namespace tidewheel::play
