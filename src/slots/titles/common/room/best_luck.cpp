#include "slots/titles/common/room/best_luck.h"

#include "core/data/amounts.h"
#include "core/scene/running_number.h"
#include "core/text/number_text.h"

namespace tidewheel::slots {

void BestLuckView::Show(const std::string& userUuid, int64_t itsBet, double ratio) {
  userProfileEntrance->SetData(userUuid);
  bet->SetText(core::ToThousandFormatString(itsBet) + times + Json(ratio).Text());
  core::TwThousandNumber(totalWin, core::ToAmount(static_cast<double>(itsBet) * ratio), countSeconds, 0);
}

}  // namespace tidewheel::slots
