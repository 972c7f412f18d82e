#pragma once

#include "slots/framework/common_popups.h"
#include "slots/kit/bonus/treasure_coins.h"

namespace tidewheel::legacy {

// The player turns coins until the jackpot that he wins has shown. It stays in a title's scene, on an object
// that is shown, for one game after the other: "slots/kit/coin_pick" is one.
class TreasureBonusGame : public Component, public CoinPick {
 public:
  // Plays the "steps" of the event, and shows its "win". It always ends.
  Task<> RenderAsync(Json event);

 private:
  Task<> PickAsync();
  Task<> AwardAsync(int64_t win);
  void HideBanners();

  Ref<TreasureCoins> treasureCoins;
  Ref<Object> JackpotPanel;                         // seen while it is played
  std::vector<Ref<JackpotResult>> _jackpotResults;  // by prize
  float beforeResult = 4, resultStays = 4;  // seconds: from the last coin to its banner, and with that
  Injected<slots::FreeSpinOrBonusGameEndCommonUI::Factory> _endWindow;

  BOOST_DESCRIBE_CLASS(TreasureBonusGame, (Component, CoinPick), (), (),
                       (treasureCoins, JackpotPanel, _jackpotResults, beforeResult, resultStays, _endWindow))
};

}  // namespace tidewheel::legacy
