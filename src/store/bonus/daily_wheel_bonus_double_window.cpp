/*
 * Offers a paid further turn under a countdown. Render fills the window from the day's data and
 * starts the clock; either the clock or the finished purchase closes the window.
 */
#include "store/bonus/daily_wheel_bonus_double_window.h"

#include "core/scene/stream_binding.h"

namespace tidewheel::store {

void DailyWheelBonusDoubleWindow::Render(const DailyWheelBonusData& data) {
  _product = data.purchase_play_again;
  core::SubscribeToText(_purchases->PriceObservable(_product), *price).EndWith(*this);
  multipleTxt->SetText(fmt::format("×{}", _product.multiple));
  wheels->Initialize(data);
  _countDown = remainTime->SetObserverTimeWithDescription(delayTime, {*this, [this] { Close(); }});
  purchaseBtn->Clicked().Subscribe([this] { Buy(); }).EndWith(*this);
}

// The countdown ends first, or it could close the window in the middle of a purchase. It isn't
// started again afterwards.
void DailyWheelBonusDoubleWindow::Buy() {
  _countDown.End();
  remainTime->GetObject().SetActive(false);
  _purchases->PurchaseAsync(_product, {*this, [this] { Close(); }}).Forget();
}

}  // namespace tidewheel::store
