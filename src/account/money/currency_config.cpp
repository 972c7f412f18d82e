#include "account/money/currency_config.h"

#include "core/data/json_fields.h"

namespace tidewheel::account {

CurrencyConfig::CurrencyConfig(net::EventHandleMethodMap& events) {
  events.Register("sync_currency_config", {*this, [this](const Json& event) {
                                             _cofferToChip = core::ToFloat(event["coffer_to_chip"]);
                                             _chipToCoin = core::ToFloat(event["chip_to_coin"]);
                                           }});
}

}  // namespace tidewheel::account
