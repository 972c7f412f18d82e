#pragma once

#include "core/data/amounts.h"
#include "engine/stream/property.h"
#include "slots/framework/bets/bet_ladder.h"

namespace tidewheel::slots {

// The bet of the small pipeline. A step that leads off the ladder is logged, and ends on the lowest bet.
class BetManagerV2 : public Scoped {
 public:
  const ReadOnlyProperty<int64_t>& Bet() const { return _bet; }
  const ReadOnlyProperty<bool>& CanIncreaseBet() const { return _canIncreaseBet; }
  const ReadOnlyProperty<bool>& CanDecreaseBet() const { return _canDecreaseBet; }
  const ReadOnlyProperty<bool>& CanSetMaxBet() const { return _canIncreaseBet; }
  Property<bool> CanSetBet{true};  // not in a spin, nor between free ones: the spin manager says

  // An empty ladder is logged, and the old one stays.
  void InitBets(std::vector<int64_t> bets, int betIndex);
  void IncreaseBet() { Select(_ladder.index + 1); }
  void DecreaseBet() { Select(_ladder.index - 1); }
  void SetMaxBet() { Select(_ladder.Top()); }

 private:
  void Select(int index);

  BetLadder _ladder;
  Property<int64_t> _bet;
  Property<bool> _canIncreaseBet, _canDecreaseBet;
};

// What its win meter shows.
class LastWinManagerV2 : public Scoped {
 public:
  const ReadOnlyProperty<int64_t>& Amount() const { return _amount; }
  void Init(int64_t amount) { _amount.Set(amount); }
  void Increase(int64_t delta) { _amount.Set(core::Sum(_amount.Current(), delta)); }
  void Reset() { _amount.Set(0); }

 private:
  Property<int64_t> _amount;
};

}  // namespace tidewheel::slots
