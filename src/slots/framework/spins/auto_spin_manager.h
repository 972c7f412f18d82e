#pragma once

#include "slots/framework/game_manager.h"

namespace tidewheel::slots {

// Starts the bets by itself, each when the one before has ended and a spin is possible.
class AutoSpinManager : public IInitializable, public Scoped {
 public:
  explicit AutoSpinManager(GameManager& game) : _game(game) {}
  void Initialize() override;

  // So many bets; without end, if it is below 0. A bet that is refused, or can't be played, ends it.
  void EnableAutoSpin(int times);
  void DisableAutoSpin() { _times.Set(0); }
  // By his own hand: he is there, and nothing is chosen for him any more.
  void Stop() {
    DisableAutoSpin();
    _stopped.Send();
  }
  const Signal& Stopped() const { return _stopped; }
  bool IsEnable() const { return _times.Current() != 0; }
  const ReadOnlyProperty<int>& Times() const { return _times; }  // those that are left

  // Whether bonus games and free spins go on by themselves after a while, in place of waiting for the player.
  bool SpecialEventHasTimeoutToSkip = false;

 private:
  void StartSoon();
  Task<> StartAsync();

  GameManager& _game;
  Property<int> _times;
  Signal _stopped;
  Task<> _start;  // at most one
};

}  // namespace tidewheel::slots
