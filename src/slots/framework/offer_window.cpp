/*
 * Raises OnGetDataSuccessful once the button group has taken the prices; if that fails, nothing is
 * raised.
 */
#include "slots/framework/offer_window.h"

namespace tidewheel::slots {

Task<> OfferWindow::ShowPricesAsync(Task<std::vector<net::CostInfo>> prices) {
  co_await spendButtonGroup->SetAsync(std::move(prices));
  OnGetDataSuccessful.Raise();
}

}  // namespace tidewheel::slots
