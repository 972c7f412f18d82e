#pragma once

#include "core/scene/running_number.h"
#include "engine/controls/button.h"
#include "engine/inject/injected.h"
#include "engine/ui/graphics/alpha_group.h"
#include "engine/ui/graphics/text.h"
#include "slots/small_spin/spin_manager_v2.h"

// The bottom bar of a title on the small pipeline.
namespace tidewheel::slots {

class BetPresenter : public Component {
 private:
  void Created() override;

  Ref<Button> increase, decrease, maxBet;
  Ref<Text> bet;
  Ref<AlphaGroup> betGroup;
  Injected<BetManagerV2> _betManager;

  BOOST_DESCRIBE_CLASS(BetPresenter, (Component), (), (),
                       (increase, decrease, maxBet, bet, betGroup, _betManager))
};

// Three buttons in each other's place.
class SpinPresenter : public Component {
 private:
  void Created() override;

  Ref<Button> spinButton, freeSpinButton, stopButton;
  Ref<Text> freeSpins;  // "3/10"
  Injected<SpinManagerV2> _spinManager;

  BOOST_DESCRIBE_CLASS(SpinPresenter, (Component), (), (),
                       (spinButton, freeSpinButton, stopButton, freeSpins, _spinManager))
};

class LastWinPresenter : public Component {
 private:
  void Created() override;

  Ref<Text> amount;  // empty when there is none
  Injected<LastWinManagerV2> _lastWinManager;
  core::CountedNumber _shown{amount};

  BOOST_DESCRIBE_CLASS(LastWinPresenter, (Component), (), (), (amount, _lastWinManager))
};

// Stops a spin that the player hasn't, 3 s after he could have.
class AutoStopPresenter : public Component {
 private:
  void Created() override;
  Task<> StopLaterAsync();

  Injected<SpinManagerV2> _spinManager;
  Task<> _wait;

  BOOST_DESCRIBE_CLASS(AutoStopPresenter, (Component), (), (), (_spinManager))
};

}  // namespace tidewheel::slots
