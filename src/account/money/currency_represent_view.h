#pragma once

#include "account/money/currency_config.h"
#include "engine/inject/injected.h"
#include "engine/ui/graphics/text.h"

namespace tidewheel::account {

// Shows an amount that is held in several currencies as one: in the largest of which it makes at least one.
class CurrencyRepresentView : public Component {
 public:
  enum class CurrencyNumberFormat { ThousandFormat, NumberWithUnits };
  BOOST_DESCRIBE_NESTED_ENUM(CurrencyNumberFormat, ThousandFormat, NumberWithUnits)

  // As long as nobody has told what they are worth, only the coins count.
  void SetCurrency(int64_t coffer, int64_t chip, double coin);

 private:
  Ref<Object> cofferIcon, chipIcon, coinIcon;
  Ref<Text> amount;
  CurrencyNumberFormat cofferFormat = CurrencyNumberFormat::ThousandFormat;
  CurrencyNumberFormat chipFormat = CurrencyNumberFormat::NumberWithUnits;
  CurrencyNumberFormat coinFormat = CurrencyNumberFormat::NumberWithUnits;
  Injected<CurrencyConfig> _config;

  BOOST_DESCRIBE_CLASS(CurrencyRepresentView, (Component), (), (),
                       (cofferIcon, chipIcon, coinIcon, amount, cofferFormat, chipFormat, coinFormat,
                        _config))
};

}  // namespace tidewheel::account
