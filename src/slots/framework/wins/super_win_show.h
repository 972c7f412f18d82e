#pragma once

#include "engine/controls/button.h"
#include "engine/tween/sequence.h"
#include "engine/ui/assets.h"
#include "slots/framework/bets/bet_manager.h"

namespace tidewheel::slots {

// The show of a big or a mega win, over all else and in place of the music: prizes fly, the longer the larger
// the win is. The player may skip it. It closes itself.
class SuperWinShow : public Component {
 public:
  // When the meter should begin to run, and for how long.
  struct SuperWinInfo {
    float RunLastWinDelay, RunLastWinDuration;  // seconds
  };
  // So many times the bet.
  SuperWinInfo RenderMegaWin(float ratio) { return Render("mega", durationArgs.at(0), ratio); }
  SuperWinInfo RenderBigWin(float ratio) { return Render("big", durationArgs.at(1), ratio); }
  using Kind = SuperWinInfo (SuperWinShow::*)(float ratio);  // one of these two

  // What it throws, and what it counts up to. Both are to be set before it begins.
  void SetCurrencyType(net::CurrencyType currencyType);
  void SetWin(int64_t win) { _win = win; }

  // All of that for a win of the present bet, while the meter runs.
  void Celebrate(Kind kind, int64_t win, const BetManager& bet, GameDataSource& game);

 protected:
  virtual void SetPrize(const Sprite& prize, net::CurrencyType currencyType) = 0;
  // What the kind "big" or "mega" looks like, when its win is worth so many seconds.
  virtual TweenSequence RenderAnimation(const std::string& kind, float duration) = 0;

  Ref<Object> _throwingEffect;
  float _interval = 1.5f;  // seconds for each factor of durationArgs in the win
  int64_t _win = 0;

 private:
  void Created() override;
  void Destroyed() override;
  SuperWinInfo Render(const std::string& kind, float base, float ratio);

  Ref<Button> _skip;
  Sprite _coin, _gem, _chip;
  std::vector<std::string> _sounds;               // that end with it
  std::vector<float> durationArgs{1.25f, 1.28f};  // mega, big: a larger factor, a shorter show
  TweenSequence _renderTween;

  BOOST_DESCRIBE_CLASS(SuperWinShow, (Component), (), (_throwingEffect, _interval),
                       (_skip, _coin, _gem, _chip, _sounds, durationArgs))
};

}  // namespace tidewheel::slots
