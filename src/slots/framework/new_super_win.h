#pragma once

#include "engine/animate/animator.h"
#include "engine/controls/button.h"
#include "engine/tween/sequence.h"
#include "engine/ui/image.h"
#include "shell/game_object_factory.h"
#include "slots/framework/bet_manager.h"
#include "slots/framework/win_shows.h"

namespace tidewheel::slots {

// The show of a big or a mega win: prizes fly in bursts, the more of them the larger the win is. The player
// may skip it. It closes itself.
class NewSuperWin : public Component {
 public:
  // When the meter should begin to run, and for how long.
  struct SuperWinInfo {
    float RunLastWinDelay, RunLastWinDuration;  // seconds
  };
  // So many times the bet.
  SuperWinInfo RenderMegaWin(float ratio) { return Render("mega", durationArgs.at(0), ratio); }
  SuperWinInfo RenderBigWin(float ratio) { return Render("big", durationArgs.at(1), ratio); }
  void SetCurrencyType(net::CurrencyType currencyType);
  // What it counts up to. Both are to be set before it begins.
  void SetWin(int64_t win) { _win = win; }

 private:
  void Created() override;
  void Destroyed() override;
  SuperWinInfo Render(const std::string& kind, float base, float ratio);

  Ref<Button> _skip;
  Ref<Text> _amount;
  Ref<Animator> _winAnimator;                     // gets the trigger "big" or "mega"
  Ref<Object> _throwingEffect;                    // throws its pictures while it is shown
  Sprite _coin, _gem, _chip;                      // what it shows
  float _interval = 1.5f;                         // seconds of a burst
  std::vector<std::string> _sounds;               // that end with it
  std::vector<float> durationArgs{1.25f, 1.28f};  // of a mega and a big win: a larger one is shorter
  int64_t _win = 0;
  TweenSequence _renderTween;

  BOOST_DESCRIBE_CLASS(NewSuperWin, (Component), (), (),
                       (_skip, _amount, _winAnimator, _throwingEffect, _coin, _gem, _chip, _interval, _sounds,
                        durationArgs))
};

// Lets developers see both shows, in the scene "slots/super_win_demo".
class NewSuperWinDemo : public Component {
 public:
  void ShowBigWin() { Show(&NewSuperWin::RenderBigWin, 30); }
  void ShowMegaWin() { Show(&NewSuperWin::RenderMegaWin, 50); }

 private:
  void Show(NewSuperWin::SuperWinInfo (NewSuperWin::*render)(float), float ratio);

  Ref<NewSuperWin> show;  // a template

  BOOST_DESCRIBE_CLASS(NewSuperWinDemo, (Component), (ShowBigWin, ShowMegaWin), (), (show))
};

class SuperWinRendererDefault : public ISuperWinRenderer, public Scoped {
 public:
  SuperWinRendererDefault(shell::GameObjectFactory& objects, BetManager& bet, GameDataSource& game)
      : _objects(objects), _bet(bet), _game(game) {}

  Task<> RenderMegaWin(int64_t win) override { return Render(win, &NewSuperWin::RenderMegaWin); }
  Task<> RenderBigWin(int64_t win) override { return Render(win, &NewSuperWin::RenderBigWin); }

 private:
  Task<> Render(int64_t win, NewSuperWin::SuperWinInfo (NewSuperWin::*show)(float ratio));

  shell::GameObjectFactory& _objects;
  BetManager& _bet;
  GameDataSource& _game;
};

class WinBoostRendererEmpty : public IWinBoostRenderer, public Scoped {
 public:
  Task<> RenderWinBoost(int) override { co_return; }
};

}  // namespace tidewheel::slots
