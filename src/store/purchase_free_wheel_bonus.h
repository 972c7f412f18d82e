#pragma once

#include "engine/controls/button.h"
#include "store/bonus_game_wheel.h"
#include "store/products.h"

namespace tidewheel::store {

// The prize wheels that come with a purchase. They turn at a tap, or by themselves after a moment.
class PurchaseFreeWheelBonus : public Component {
 public:
  static constexpr const char* prefab = "store/free_wheel_bonus";

  // The window goes when the show is over, or can't be given.
  Task<> Render(WheelBonusData data);

 private:
  std::vector<Ref<BonusGameWheelBase>> wheels;
  Ref<Button> startBtn;

  BOOST_DESCRIBE_CLASS(PurchaseFreeWheelBonus, (Component), (), (), (wheels, startBtn))
};

}  // namespace tidewheel::store
