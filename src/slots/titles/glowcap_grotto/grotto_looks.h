#pragma once

#include "engine/particles/particles.h"
#include "slots/reel_set/round_nodes.h"

namespace tidewheel::glowcap_grotto {

// A lamp on each child says how many times a round pays; that of the round to come is lit. The last one
// counts for all that follow.
class MultiplierLamps : public slots::CountingRoundIndicator {
  void Show(int round) override;
  void Started() override;

  std::vector<int> multipliers;
  int freeMultiplier = 1;  // of them all, in free spins
  Injected<slots::GameDataSource> _game;

  BOOST_DESCRIBE_CLASS(MultiplierLamps, (slots::CountingRoundIndicator), (), (),
                       (multipliers, freeMultiplier, _game))
};

// On what a cell shows while its win is about to fall away: the symbol there crumbles, and sparks fly, which
// outlast it.
class Crumbling : public Component {
  void Enabled() override;

  Ref<Particles> sparks;

  BOOST_DESCRIBE_CLASS(Crumbling, (Component), (), (), (sparks))
};

// The symbol shrinks to nothing.
class CrumbleEffect : public slots::SymbolEffect {
 public:
  void Render() override;
  void Stop() override;

 private:
  Ref<Object> body;

  Tween _shrinking;

  BOOST_DESCRIBE_CLASS(CrumbleEffect, (slots::SymbolEffect), (), (), (body))
};

}  // namespace tidewheel::glowcap_grotto
