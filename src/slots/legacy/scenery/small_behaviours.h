#pragma once

#include "engine/animate/animator.h"
#include "engine/controls/control.h"
#include "engine/inject/injected.h"
#include "engine/tween/tween.h"
#include "slots/framework/game_data_source.h"

// What the objects of a title do by themselves.
namespace tidewheel::legacy {

// Begins the music of the game: "free_spin" when the player comes back into free spins, else "normal_spin".
class GameSoundEvent : public Component {
 private:
  void Started() override;

  InjectedIfBound<slots::GameDataSource> _gameDataSource;

  BOOST_DESCRIBE_CLASS(GameSoundEvent, (Component), (), (), (_gameDataSource))
};

// Closes the control on its own object while a bet runs, with a cover on it.
class DisableWhileSpinning : public Component {
 private:
  void Started() override;

  Ref<Object> _coverBtn;  // may be missing
  Injected<slots::GameDataSource> _gameDataSource;

  BOOST_DESCRIBE_CLASS(DisableWhileSpinning, (Component), (), (), (_coverBtn, _gameDataSource))
};

// Of a symbol: shows something from a certain boost on.
class SymbolChangeByBoost : public Component {
 private:
  void Started() override;

  int target = 0;
  Ref<Object> turbo;
  Injected<slots::GameDataSource> _gameDataSource;

  BOOST_DESCRIBE_CLASS(SymbolChangeByBoost, (Component), (), (), (target, turbo, _gameDataSource))
};

// Shows something a while after its own start.
class DelayActive : public Component {
 public:
  void Active() { actedObj->SetActive(true); }

 private:
  void Started() override;

  float delay = 2.5f;  // seconds
  Ref<Object> actedObj;

  BOOST_DESCRIBE_CLASS(DelayActive, (Component), (Active), (), (delay, actedObj))
};

// Rises, over and over, while it is shown.
class LittleAnimation : public Component {
 private:
  void Created() override;
  void Enabled() override { _animation.Play(); }
  void Disabled() override { _animation.Pause(); }
  void Destroyed() override { _animation.Kill(); }

  float BottomHeight = 30;
  Tween _animation;

  BOOST_DESCRIBE_CLASS(LittleAnimation, (Component), (), (), (BottomHeight))
};

// Something that is switched on and off before the player's eyes: its animator has a state for each way.
class SwitchAnimation : public Component {
 public:
  // They end when that has been seen.
  virtual Task<> TurnOn() { return Show(_turnOnClip); }
  virtual Task<> TurnOff() { return Show(_turnOffClip); }

 private:
  Task<> Show(std::string state);

  Ref<Animator> _animation;  // none: that of its own object
  std::string _turnOnClip = "On", _turnOffClip = "Off";

  BOOST_DESCRIBE_CLASS(SwitchAnimation, (Component), (), (), (_animation, _turnOnClip, _turnOffClip))
};

}  // namespace tidewheel::legacy
