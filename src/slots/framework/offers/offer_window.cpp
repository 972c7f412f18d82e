#include "slots/framework/offers/offer_window.h"

namespace tidewheel::slots {

Task<> OfferWindow::ShowPricesAsync(Task<PriceList> prices) {
  co_await spendButtonGroup->SetAsync(std::move(prices));
  OnGetDataSuccessful.Raise();
}

}  // namespace tidewheel::slots
