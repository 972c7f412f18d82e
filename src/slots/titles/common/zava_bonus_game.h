#pragma once

#include "slots/kit/bonus/bonus_game.h"
#include "slots/kit/bonus/treasure_bonus_game.h"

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

class WealthCoins : public Component {
 public:
  size_t Count() const { return Coins.size(); }
  void RenderFlip(int index, std::string_view name, int boost);
  void RenderAnimation(const std::vector<int>& indices);

  WealthCoinTapEvent OnTapCoin;

 private:
  void Created() override;

  std::vector<Ref<WealthCoin>> Coins;

  BOOST_DESCRIBE_CLASS(WealthCoins, (Component), (OnTapCoin), (), (Coins))
};

// The window of the bonus game "zava_picking", which any title may have: the player turns coins until the
// event's "steps" are used up, and the common end screen shows its "win".
class ZavaBonusGame : public BonusGame {
  void Setup() override;
  void OnTapCoin(int index);
  void AutoTap();
  void Finish();

  Ref<WealthCoins> wealthCoins;
  int maxBonusWaitTime = 15;           // seconds, where auto spin doesn't wait for the player
  Ref<CountDownClock> countDownClock;  // without one, it always does
  Injected<LocalData> _game;
  Injected<slots::FreeSpinOrBonusGameEndCommonUI::Factory> _endWindow;
  DecidedPick _pick;
  int64_t _win = 0;

  BOOST_DESCRIBE_CLASS(ZavaBonusGame, (BonusGame), (), (),
                       (wealthCoins, maxBonusWaitTime, countDownClock, _game, _endWindow))
};

}  // namespace tidewheel::legacy
