/*
 * Spins a wheel once for each round of the event, started by a tap or after 5 s, then shows the
 * total win. An event without cells ends the game before anything is shown.
 */
#include "slots/titles/neon_encore/wheel_bonus.h"

#include "core/data/json_fields.h"
#include "engine/base/log.h"
#include "engine/task/waits.h"
#include "slots/titles/common/panels/tap_or_time_out.h"

namespace tidewheel::neon_encore {

Task<> ZandrellesWheelBonusGame::Play(Json event) {
  if (event["initial"].Size() == 0) {
    LogError("ZandrellesWheelBonusGame", "the wheel has no cells");
    co_return;
  }
  const Json rounds = event["rounds"];
  int total = 3;
  _wheelBonusController->Render(event);
  for (size_t round = 0; round < rounds.Size(); ++round) {
    if (round > 0) _remainTimes->Show(static_cast<int>(round) + 1, total);
    co_await slots::TapOrTimeOutAsync({_startSpinBtn}, 5);
    _remainTimes->Hide();
    _wheelBonusController->ResetCellViews();
    // Added after the panel was shown, so it appears one round later: 2 more in round 0 make the
    // next panel get 2 and 5.
    if (rounds[round]["type"].Text() == "add_spins") total += core::GetIntegerAttr(rounds[round], "result");
    co_await _wheelBonusController->Spin(rounds[round]);
    co_await Seconds(0.8);
  }
  co_await _superWin->ShowWheelWin(RealWin(event, "win"));
  co_await Seconds(0.2);
}

}  // namespace tidewheel::neon_encore
