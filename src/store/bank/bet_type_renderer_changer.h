#pragma once

#include "engine/inject/injected.h"
#include "engine/particles/particles.h"
#include "slots/framework/bets/bet_manager.h"

namespace tidewheel::store {

// Makes showers of what the bets of the slot game are paid in.
class BetTypeRendererChanger : public Component {
 public:
  void SetCurrencyType(net::CurrencyType type);

 private:
  void Started() override;

  std::vector<Ref<Particles>> particles;
  Sprite coinSprite, gemSprite, chipSprite;
  ParticleMesh coinMesh = ParticleMesh::Coin, gemMesh = ParticleMesh::Gem, chipMesh = ParticleMesh::Coin;
  float coinMinSize = 3, coinMaxSize = 5, gemMinSize = 8, gemMaxSize = 9, chipMinSize = 3, chipMaxSize = 5;
  InjectedIfBound<slots::BetManager> _betManager;  // outside of a game, they are of coins

  BOOST_DESCRIBE_CLASS(BetTypeRendererChanger, (Component), (), (),
                       (particles, coinSprite, gemSprite, chipSprite, coinMesh, gemMesh, chipMesh,
                        coinMinSize, coinMaxSize, gemMinSize, gemMaxSize, chipMinSize, chipMaxSize,
                        _betManager))
};

}  // namespace tidewheel::store
