#pragma once

#include "slots/titles/common/wheels/wheel_bonus_controller.h"
#include "slots/titles/neon_encore/bonus_window.h"

namespace tidewheel::neon_encore {

// Three spins of a wheel that is seen from its edge, and those that it wins.
class ZandrellesWheelBonusGame : public ZandrellesBonusWindow {
  Task<> Play(Json event) override;

  Ref<legacy::WheelBonusController> _wheelBonusController;
  Ref<legacy::ZandrellesRemainTimesPanel> _remainTimes;
  Ref<Button> _startSpinBtn;
  Ref<legacy::ZandrellesSuperWin> _superWin;

  BOOST_DESCRIBE_CLASS(ZandrellesWheelBonusGame, (ZandrellesBonusWindow), (), (),
                       (_wheelBonusController, _remainTimes, _startSpinBtn, _superWin))
};

}  // namespace tidewheel::neon_encore
