#pragma once

#include "account/money/balance_views.h"
#include "engine/ui/graphics/image.h"
#include "shell/lobby/games/game_info.h"

namespace tidewheel::fishing {

// At the seat: what the player has of the currency that the game is played in.
class SeatBalanceView : public account::BalanceView {
 public:
  SeatBalanceView() : BalanceView(amount) {}

 private:
  void Created() override;

  Ref<Text> amount;
  Ref<Image> icon;  // of a coin
  Sprite gem, chip;
  InjectedIfBound<shell::GameInfo> _gameInfo;

  BOOST_DESCRIBE_CLASS(SeatBalanceView, (BalanceView), (), (), (amount, icon, gem, chip, _gameInfo))
};

}  // namespace tidewheel::fishing
