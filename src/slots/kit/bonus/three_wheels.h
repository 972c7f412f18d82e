#pragma once

#include "engine/controls/button.h"
#include "engine/controls/toggle.h"
#include "slots/kit/bonus/bonus_game.h"

namespace tidewheel::legacy {

// A wheel sets off slowly, turns against the clock by so many degrees, and creeps to its rest.
Tween TurnWheel(const Ref<Object>& disk, float degrees, double seconds);

// A board with a copy of its sample for each of its choices, against the clock.
class Wheel : public Component {
 public:
  void Initialize();
  // Five times around, and on until this one stands at the target. It turns by so much from where it is.
  Tween Rotate(int index);

 protected:
  void Created() override { Initialize(); }
  virtual void RenderItem(size_t index, Object& clone);  // writes its number on it

  Ref<Object> sample, board;
  std::vector<int64_t> choices;
  float indexNTargetDegree = 90;
  float index0Degree = 90;  // where the first stands now

  BOOST_DESCRIBE_CLASS(Wheel, (Component), (), (sample, board, choices, indexNTargetDegree, index0Degree), ())
};

// A ladder of amounts, the lowest first, whose rows light up.
class BonusPaytable : public Component {
 public:
  // Rows without an amount go.
  void SetRewards(const std::vector<int64_t>& rewards);
  // So many more rows, one by one. Those that it doesn't have are logged.
  TweenSequence Render(int64_t rows);

 private:
  std::vector<Ref<Text>> rewardLabels;
  std::vector<Ref<Toggle>> steps;
  int64_t _rows = 0, _current = 0;  // with an amount; lit

  BOOST_DESCRIBE_CLASS(BonusPaytable, (Component), (), (), (rewardLabels, steps))
};

// The player spins wheels, one at a time, to the "result" of its event. Each takes him up the ladder of the
// "paytable", to the amount at its "reward_index".
class ThreeWeelBonusGame : public BonusGame {
  void Setup() override;
  Task<> SpinWheel(size_t wheel, int result);
  void SetSpinButtonsInteractable(bool active);
  void Finish();

  std::vector<Ref<Button>> spinButtons;
  std::vector<Ref<Wheel>> wheels;
  Ref<BonusPaytable> paytable;
  Injected<slots::FreeSpinOrBonusGameEndCommonUI::Factory> _endWindow;
  size_t _step = 0;  // wheels that have come to rest

  BOOST_DESCRIBE_CLASS(ThreeWeelBonusGame, (BonusGame), (), (), (spinButtons, wheels, paytable, _endWindow))
};

}  // namespace tidewheel::legacy
