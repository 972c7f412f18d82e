#pragma once

#include "engine/controls/button.h"
#include "slots/kit/bonus/bonus_game.h"
#include "slots/kit/bonus/coin_pick.h"

namespace tidewheel::legacy {

class WealthCoin : public Component {
 public:
  // A jackpot that this boost doesn't reach is grey. A name that is none is logged, and shows no picture.
  void RenderFlip(std::string_view name, int boost);
  void RenderAnimation();  // its prize pulses

  SceneEvent<> OnTap;

 private:
  void Created() override;

  Ref<Object> Result;
  Ref<Image> prize;
  std::vector<Sprite> prizes;  // in the order of JackpotNumber, as are their names
  std::vector<Ref<Object>> names;

  BOOST_DESCRIBE_CLASS(WealthCoin, (Component), (OnTap), (), (Result, prize, prizes, names))
};

class WealthCoins : public CoinRow<WealthCoin> {
 public:
  void RenderFlip(int index, std::string_view name, int boost) { Coins.at(index)->RenderFlip(name, boost); }

  BOOST_DESCRIBE_CLASS(WealthCoins, (CoinRow<WealthCoin>), (), (), ())
};

// The window of the bonus game "zava_picking", which any title may have: the player turns coins until the
// event's "steps" are used up, and the common end screen shows its "win".
class ZavaBonusGame : public BonusGame, public CoinPick {
  void Setup() override;
  Task<> PlayAsync(int64_t win);

  Ref<WealthCoins> wealthCoins;
  Injected<slots::GameDataSource> _game;
  Injected<slots::FreeSpinOrBonusGameEndCommonUI::Factory> _endWindow;

  BOOST_DESCRIBE_CLASS(ZavaBonusGame, (BonusGame, CoinPick), (), (), (wealthCoins, _game, _endWindow))
};

}  // namespace tidewheel::legacy
