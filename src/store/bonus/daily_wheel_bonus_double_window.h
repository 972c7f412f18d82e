#pragma once

#include "engine/controls/button.h"
#include "store/bonus/daily_wheel_bonus_data.h"
#include "store/purchase_manager.h"
#include "widgets/time/count_down.h"

namespace tidewheel::store {

// Offers another turn of the wheel, with a multiplier. It goes when that is paid, when it is closed, which is
// always possible, or after a while in which the player hasn't tried to buy.
class DailyWheelBonusDoubleWindow : public Component {
 public:
  static constexpr const char* prefab = "store/bonus/wheel_again";

  void Render(const DailyWheelBonusData& data);
  void Close() { GetObject().Destroy(); }

 private:
  void Buy();

  Ref<Text> multipleTxt, price;
  Ref<Button> purchaseBtn;
  Ref<widgets::RemainTimeObserver> remainTime;
  int delayTime = 120;  // seconds
  Ref<DailyWheelBonusWheels> wheels;
  Injected<PurchaseManager> _purchases;

  WheelPurchaseData _product;
  Subscription _countDown;

  BOOST_DESCRIBE_CLASS(DailyWheelBonusDoubleWindow, (Component), (), (),
                       (multipleTxt, price, purchaseBtn, remainTime, delayTime, wheels, _purchases))
};

}  // namespace tidewheel::store
