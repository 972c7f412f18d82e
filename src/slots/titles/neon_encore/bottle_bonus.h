#pragma once

#include "engine/animate/animator.h"
#include "slots/kit/bonus/decided_pick.h"
#include "slots/titles/neon_encore/bonus_window.h"

namespace tidewheel::neon_encore {

// One bottle of the shelf. What is in it shows when it is opened.
class WealthBottle : public Component {
 public:
  const Ref<Button>& GetButton() const { return _btn; }
  void Spawn();    // in one of its looks
  void Restore();  // shut, without any
  // An extra one is marked with a chip. Its labels go on for 3 s after that.
  TweenSequence RenderFlip(std::string type, int64_t credit, int multiplier, bool isExtra);

 private:
  void ShowCredit(int64_t credit, int multiplier);

  Ref<Button> _btn;
  Ref<Text> _creditTxt, _multiperTxt;
  std::vector<Ref<Animator>> _bottleItems;  // its looks: each has a state for every type, and "idle"
  Ref<Object> _redChip;

  Ref<Animator> _currentBottle;
  Tween _labels;

  BOOST_DESCRIBE_CLASS(WealthBottle, (Component), (), (),
                       (_btn, _creditTxt, _multiperTxt, _bottleItems, _redChip))
};

// The player opens one bottle after the other: credits, multipliers for those that follow, and red ones, of
// which the third is the last. A special one opens two more.
class ZandrellesBottleBonusGame : public ZandrellesBonusWindow {
 private:
  Task<> Play(Json event) override;
  void Restore() override;
  Task<> OpenAsync(int bottle, bool isExtra);
  Task<> AutoOpenAsync();
  int Multiplier() const;  // in force; 1 before the first green bottle

  std::vector<Ref<WealthBottle>> _wealthBottles;
  std::map<std::string, Ref<Object>> _screenEffects;  // by the type of bottle
  legacy::Objects _endSymbols;                        // one is lit by each red bottle
  legacy::Objects _endEffect;
  Ref<Object> _special;  // a film, which plays while it is shown
  Ref<legacy::ZandrellesSuperWin> _superWin;

  legacy::DecidedPick _pick;
  std::vector<int> _stepsMultipliers;
  int _greens = 0, _reds = 0;  // opened

  BOOST_DESCRIBE_CLASS(ZandrellesBottleBonusGame, (ZandrellesBonusWindow), (), (),
                       (_wealthBottles, _screenEffects, _endSymbols, _endEffect, _special, _superWin))
};

}  // namespace tidewheel::neon_encore
