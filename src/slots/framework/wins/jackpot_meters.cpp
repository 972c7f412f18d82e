/*
 * Follows the bet and rewrites each prize label as the bet times its multiple, in the short form
 * where the component or the entry asks for it.
 */
#include "slots/framework/wins/jackpot_meters.h"

#include <limits>

#include "core/text/number_text.h"

namespace tidewheel::slots {

int64_t JackpotValueSetter::CalculateWithCheckOverflow(int64_t bet, int multiple) {
  if (bet == 0) return 0;
  // Dividing first avoids the overflow itself: with a multiple of 1000, a bet up to
  // 9,223,372,036,854,775 is still multiplied.
  if (std::numeric_limits<int64_t>::max() / bet < multiple) return 8'888'888'888'888'888'888;
  return bet * multiple;
}

void JackpotValueSetter::Started() {
  _gameDataSource->BetObservable().Subscribe([this](int64_t bet) { Refresh(bet); }).EndWith(*this);
}

void JackpotValueSetter::Refresh(int64_t bet) {
  for (const JackpotConfig& each : _jackpot) {
    int64_t value = CalculateWithCheckOverflow(bet, each._multiple);
    if (!each._valueTxt) continue;
    each._valueTxt->SetText(withUnit || each.withUnit ? core::ToShortNumber(static_cast<double>(value))
                                                      : core::ToThousandFormatString(value));
  }
}

}  // namespace tidewheel::slots
