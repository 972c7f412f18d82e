#pragma once

#include "slots/framework/common_popups.h"
#include "slots/kit/bonus/decided_pick.h"
#include "slots/kit/bonus/treasure_coins.h"
#include "slots/legacy/local_data.h"
#include "slots/legacy/scenery/title_indicators.h"

namespace tidewheel::legacy {

// The player turns coins until the jackpot that he wins has shown. It stays in a title's scene, on an object
// that is shown, for one game after the other: "slots/kit/coin_pick" is one.
class TreasureBonusGame : public Component {
 public:
  // Plays the "steps" of the event, and shows its "win". It always ends.
  Task<> RenderAsync(Json event);

 private:
  Task<> PickAsync();
  void OnTapCoin(int index);
  void AutoTap();
  Task<> AwardAsync(int64_t win);
  void HideBanners();

  Ref<TreasureCoins> treasureCoins;
  Ref<Object> JackpotPanel;                         // seen while it is played
  std::vector<Ref<JackpotResult>> _jackpotResults;  // by prize
  int maxBonusWaitTime = 15;                        // seconds, where auto spin doesn't wait for the player
  Ref<CountDownClock> countDownClock;               // without one, it always does
  InjectedIfBound<LocalData> _game;
  Injected<slots::FreeSpinOrBonusGameEndCommonUI::Factory> _endWindow;

  DecidedPick _pick;
  Signal _picked;  // the last coin

  BOOST_DESCRIBE_CLASS(TreasureBonusGame, (Component), (), (),
                       (treasureCoins, JackpotPanel, _jackpotResults, maxBonusWaitTime, countDownClock, _game,
                        _endWindow))
};

}  // namespace tidewheel::legacy
