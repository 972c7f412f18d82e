#include "store/bonus/daily_wheel_bonus_double_window.h"

#include "core/scene/stream_binding.h"

namespace tidewheel::store {

void DailyWheelBonusDoubleWindow::Render(const DailyWheelBonusData& data) {
  _product = data.purchase_play_again;
  _purchases->SetProductInfoLocalizePrice(_product);
  core::SubscribeToText(_product.PriceObservable(), *price).EndWith(*this);
  multipleTxt->SetText(fmt::format("x{}", _product.multiple));
  wheels->Initialize(data);
  _countDown = remainTime->SetObserverTimeWithDescription(delayTime, {*this, [this] { Close(); }});
  purchaseBtn->Clicked().Subscribe([this] { Buy(); }).EndWith(*this);
}

// Maybe not for the first time: he may have closed the ways to pay without paying.
void DailyWheelBonusDoubleWindow::Buy() {
  _buying.Cancel();
  _countDown.End();
  remainTime->GetObject().SetActive(false);
  _buying = _purchases->PurchaseAsync(_product, {*this, [this] { Close(); }});
}

}  // namespace tidewheel::store
