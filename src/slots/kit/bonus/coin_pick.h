#pragma once

#include <functional>

#include "engine/inject/injected.h"
#include "slots/framework/spins/auto_spin_manager.h"
#include "slots/kit/bonus/decided_pick.h"
#include "slots/legacy/scenery/audio_helper.h"
#include "slots/legacy/scenery/title_indicators.h"

// What the picks of coins have in common, whatever their coins look like.
namespace tidewheel::legacy {

// Beside Component, a base of whatever asks the player to choose. Where auto spin doesn't wait for him, a
// clock runs, and then the choice is made for him.
class TimedChoice {
 protected:
  void StartClock(Handler<void()> choose) const;
  void StopClock() const;

 private:
  int maxBonusWaitTime = 15;           // seconds
  Ref<CountDownClock> countDownClock;  // without one, he is always waited for
  InjectedIfBound<slots::AutoSpinManager> _autoSpin;

  BOOST_DESCRIBE_CLASS(TimedChoice, (), (), (), (maxBonusWaitTime, countDownClock, _autoSpin))
};

using WealthCoinTapEvent = SceneEvent<int>;  // which coin

// All coins of a pick. Each has an event OnTap, and a RenderAnimation in which its prize pulses.
template <class Coin>
class CoinRow : public Component {
 public:
  size_t Count() const { return Coins.size(); }
  void RenderAnimation(const std::vector<int>& indices) {
    core::Utils::AudioManager().PlaySound("wealth_bonus_3out");
    for (int each : indices) Coins.at(each)->RenderAnimation();
  }

  WealthCoinTapEvent OnTapCoin;

 protected:
  std::vector<Ref<Coin>> Coins;

 private:
  void Created() override {
    for (int i = 0; i < std::ssize(Coins); ++i)
      Coins[i]->OnTap.Subscribe([this, i] { OnTapCoin.Raise(i); }).EndWith(*this);
  }

  BOOST_DESCRIBE_CLASS(CoinRow, (Component), (OnTapCoin), (Coins), ())
};

// The same kind of base, of a game in which coins are turned.
class CoinPick : public TimedChoice {
 protected:
  // Plays the pick, which has begun, until it is over. `flip` shows a prize on a coin.
  using Flip = std::function<void(int coin, const std::string& prize)>;
  Task<> TurnCoinsAsync(WealthCoinTapEvent& taps, Flip flip);

  DecidedPick _pick;

  BOOST_DESCRIBE_CLASS(CoinPick, (TimedChoice), (), (), ())
};

}  // namespace tidewheel::legacy
