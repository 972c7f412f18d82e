/*
 * Shows a player, his bet with its ratio, and the total they make, which counts up from 0 if
 * countSeconds is positive.
 */
#include "slots/titles/common/room/best_luck.h"

#include "core/data/amounts.h"
#include "core/text/number_text.h"

namespace tidewheel::slots {

void BestLuckView::Show(const std::string& userUuid, int64_t itsBet, double ratio) {
  userProfileEntrance->SetData(userUuid);
  bet->SetText(core::ToThousandFormatString(itsBet) + " ×" + Json(ratio).Text());
  // For 1000 at 2.5 this is 2500.
  const int64_t total = core::ToAmount(static_cast<double>(itsBet) * ratio);
  _total.Show(countSeconds > 0 ? 0 : total);
  _total.CountUpTo(total, countSeconds);
}

}  // namespace tidewheel::slots
