#include "fishing/app/seat_balance_view.h"

namespace tidewheel::fishing {

void SeatBalanceView::Created() {
  if (!_gameInfo) return;  // the player is being led back
  const net::CurrencyType type = _gameInfo->BetType();
  Follow(type);
  if (type == net::CurrencyType::Gem) icon->SetSprite(gem);
  if (type == net::CurrencyType::Chip) icon->SetSprite(chip);
}

}  // namespace tidewheel::fishing
