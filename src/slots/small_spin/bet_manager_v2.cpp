/*
 * The bet is kept as a place on the ladder; Select alone moves it, and publishes the amount with
 * both step flags.
 */
#include "slots/small_spin/bet_manager_v2.h"

#include "engine/base/log.h"

namespace tidewheel::slots {

void BetManagerV2::InitBets(std::vector<int64_t> bets, int betIndex) {
  if (bets.empty()) return LogError("BetManagerV2", "the server names no bets");
  _ladder.bets = std::move(bets);
  Select(betIndex);
}

void BetManagerV2::Select(int index) {
  if (!_ladder.Has(index)) LogError("BetManagerV2", "error bet index {}", index);
  // An empty ladder has no bet to fall back on, so the published values stay.
  if (_ladder.bets.empty()) return;
  _ladder.index = _ladder.Has(index) ? index : 0;
  _bet.Set(_ladder.At(_ladder.index));
  _canIncreaseBet.Set(_ladder.CanGoUp());
  _canDecreaseBet.Set(_ladder.CanGoDown());
}

}  // namespace tidewheel::slots
