#pragma once

#include "engine/controls/button.h"
#include "shell/dialogs/dialog_window.h"
#include "store/bonus/daily_wheel_bonus_data.h"

namespace tidewheel::store {

// The window of the daily wheel: the streak and the VIP levels with their multipliers, then the show.
class DailyWheelBonusGame : public Component {
 public:
  static constexpr const char* prefab = "store/bonus/daily_wheel";

  // Only data that can be shown.
  void Set(DailyWheelBonusData data);
  // Until he skips the show or claims its prize, or the window goes. False: he gives it up.
  Task<bool> ClickSkipOrReceiveTask();
  void OfferToGiveUp() { giveUp->GetObject().SetActive(true); }

 private:
  void Destroyed() override { _clicked.Set(true); }
  Task<> GiveUpAsync();
  void SetLoginDays();
  void SetVipLevel();
  Task<> ShowResult();

  Ref<Button> spinButton, skipButton, btnClaim, giveUp;
  Ref<DailyWheelBonusWheels> wheels;
  Ref<Object> guide, dailyRoot, resultsRoot, resultPos;

  std::vector<Ref<Text>> txtDayMultiples, txtDayTexts;
  std::vector<Ref<Text>> txtVIPMultiples;  // each with the name of its level as its first child
  Ref<Image> imgProgress;
  Ref<Object> daysIndicator, levelIndicator;
  Color activeDaysColor, activeVIPColor;
  Ref<Text> txtWheel2Title, txtWheel3Title;
  Ref<Object> Wheel2Mask, Wheel3Mask;  // over those that are not in play
  std::vector<Ref<Object>> WinMasks;

  Ref<Text> txtDailyBonus, txtDaysMul, txtVIPMul, txtResult, purchaseMulTxt;
  Ref<Object> purchaseMulObj;
  Injected<shell::DialogWindow::Factory> _dialogs;

  DailyWheelBonusData _data;
  Completion<bool> _clicked;

  BOOST_DESCRIBE_CLASS(DailyWheelBonusGame, (Component), (), (),
                       (spinButton, skipButton, btnClaim, giveUp, wheels, guide, dailyRoot, resultsRoot,
                        resultPos, txtDayMultiples, txtDayTexts, txtVIPMultiples, imgProgress, daysIndicator,
                        levelIndicator, activeDaysColor, activeVIPColor, txtWheel2Title, txtWheel3Title,
                        Wheel2Mask, Wheel3Mask, WinMasks, txtDailyBonus, txtDaysMul, txtVIPMul, txtResult,
                        purchaseMulTxt, purchaseMulObj, _dialogs))
};

}  // namespace tidewheel::store
