/*
 * Moves a menu item's value past its goal and back, one motion after the other.
 */
#include "fishing/effects/menu_motions.h"

#include "fishing/base/over_time.h"

namespace tidewheel::fishing {

Task<> MenuMotion::MoveAsync(Task<> before, Phase rise, Phase settle) {
  if (before.IsRunning()) co_await before;
  const float from = Value();
  // The delay lengthens the rise at the same speed: 100 in 0.2 seconds, with 0.1 more, gives 150.
  const float top = from + rise.amount * (rise.seconds > 0 ? 1 + delayTime / rise.seconds : 1);
  co_await OverTime(rise.seconds + delayTime, [&](float part) { SetValue(Lerp(from, top, part)); });
  co_await OverTime(settle.seconds, [&](float part) { SetValue(top - settle.amount * part); });
  // Leaves the delay's extra out, so Play and rePlay cancel out exactly.
  SetValue(from + rise.amount - settle.amount);
}

}  // namespace tidewheel::fishing
