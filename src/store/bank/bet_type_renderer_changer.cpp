/*
 * Dresses a set of particle systems as coins, gems or chips, giving each the sprite, mesh and size
 * of the currency. Started picks the currency of the bets, and coins where no bet manager is
 * bound.
 */
#include "store/bank/bet_type_renderer_changer.h"

namespace tidewheel::store {

void BetTypeRendererChanger::Started() {
  SetCurrencyType(_betManager ? _betManager->BetType() : net::CurrencyType::Coin);
}

void BetTypeRendererChanger::SetCurrencyType(net::CurrencyType type) {
  auto dress = [this](const Sprite& sprite, ParticleMesh mesh, float least, float most) {
    for (const Ref<Particles>& each : particles) {
      each->SetSprite(sprite);
      each->SetMesh(mesh);
      // A system of constant size stays constant at the lower bound, while others get the range:
      // for gems, 8 to 8 or 8 to 9 by default.
      each->SetStartSize({least, each->GetStartSize().IsConstant() ? least : most});
    }
  };
  if (type == net::CurrencyType::Gem) return dress(gemSprite, gemMesh, gemMinSize, gemMaxSize);
  if (type == net::CurrencyType::Chip) return dress(chipSprite, chipMesh, chipMinSize, chipMaxSize);
  // Any currency other than gems and chips ends up here.
  dress(coinSprite, coinMesh, coinMinSize, coinMaxSize);
}

}  // namespace tidewheel::store
