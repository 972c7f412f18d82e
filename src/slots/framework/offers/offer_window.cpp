/*
 * Closes the window when the price list is empty, without raising OnGetDataSuccessful; otherwise
 * raises it.
 */
#include "slots/framework/offers/offer_window.h"

namespace tidewheel::slots {

Task<> OfferWindow::ShowPricesAsync(Task<PriceList> prices) {
  co_await spendButtonGroup->SetAsync(prices);
  if (prices.Value().empty()) co_return GetObject().Destroy();
  OnGetDataSuccessful.Raise();
}

}  // namespace tidewheel::slots
