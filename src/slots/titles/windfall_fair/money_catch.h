#pragma once

#include <vector>

#include "engine/controls/button.h"
#include "engine/ui/graphics/text.h"
#include "slots/titles/windfall_fair/sliding_panel.h"

namespace tidewheel::windfall_fair {

// A note in the wind: it swings from side to side while it rises or falls, over and over.
class FlyingMoney : public Component {
 public:
  // How far it swings, and how fast it rises, in a second; a negative one falls.
  void InitMoney(float x_rate, float y_rate);
  // It stands still, and shows this.
  void Catch(int64_t value);
  Button& GetButton() const { return *button; }

 private:
  void Update() override;

  Ref<Button> button;
  Ref<Object> resultObject;
  Ref<Text> txtResult;
  Vector2 _start, _rate;
  double _startTime = 0;
  bool _isMoving = false;

  BOOST_DESCRIBE_CLASS(FlyingMoney, (Component), (), (), (button, resultObject, txtResult))
};

// Notes fly, and the player catches them. What he catches is decided: the note that he taps first has the
// first value.
class MoneyCatch : public SlidingPanel {
 public:
  // Waits for the player until all values are caught. Without any, it doesn't come.
  Task<> PlayAsync(std::vector<int64_t> values);

 private:
  void End();
  void GenerateMoney();
  Task<> CatchAsync(Ref<FlyingMoney> note);

  Ref<Object> MoneySample, MoneyParent;
  Ref<Text> txtTotal;
  int MaxMoney = 20;  // that fly at a time

  std::vector<int64_t> _values;
  size_t _taken = 0;  // of them
  int64_t _total = 0;
  Completion<> _caughtAll;

  BOOST_DESCRIBE_CLASS(MoneyCatch, (SlidingPanel), (), (), (MoneySample, MoneyParent, txtTotal, MaxMoney))
};

}  // namespace tidewheel::windfall_fair
