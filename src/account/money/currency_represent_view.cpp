#include "account/money/currency_represent_view.h"

#include <cmath>

#include "core/text/number_text.h"

namespace tidewheel::account {
namespace {

// In full, only whole ones count.
std::string Written(double amount, CurrencyRepresentView::CurrencyNumberFormat format) {
  if (format == CurrencyRepresentView::CurrencyNumberFormat::NumberWithUnits) {
    return core::ToShortNumber(amount);
  }
  return core::ToThousandFormatString(std::trunc(amount));
}

}  // namespace

void CurrencyRepresentView::SetCurrency(int64_t coffer, int64_t chip, double coin) {
  double chips = 0, coffers = 0;
  if (_config->CofferToCoinRatio() > 0) {
    chips = static_cast<double>(chip) + coin / _config->ChipToCoinRatio();
    coffers = static_cast<double>(coffer) + chips / _config->CofferToChipRatio();
  }
  bool isCoffer = coffers >= 1, isChip = !isCoffer && chips >= 1;
  cofferIcon->SetActive(isCoffer);
  chipIcon->SetActive(isChip);
  coinIcon->SetActive(!isCoffer && !isChip);
  amount->SetText(isCoffer ? Written(coffers, cofferFormat)
                  : isChip ? Written(chips, chipFormat)
                           : Written(std::round(coin), coinFormat));
}

}  // namespace tidewheel::account
