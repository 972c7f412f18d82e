#include "store/shop/store_entrance.h"

#include "core/scene/scene_objects.h"
#include "core/scene/stream_binding.h"
#include "widgets/time/time_left.h"

namespace tidewheel::store {

void StoreEntrance::Started() {
  button->Clicked().Subscribe([this] { _store->OpenStore(product); }).EndWith(*this);
}

void StoreEntranceView::Started() {
  auto show = [this](bool isSale) {
    saleHint->SetActive(isSale);
    dealTitle->SetActive(isSale);
    shopTitle->SetActive(!isSale);
  };
  _source->IsStorePromotion().Subscribe(show).EndWith(*this);
  widgets::ShowTimeLeft(_source->StorePromotionTimeLeft(), timeText).EndWith(*this);
  core::SubscribeToActive(_freeCoins->IsFreeCoinAvailable(), *giftHint).EndWith(*this);
}

void FloatingGiftEntranceView::Started() {
  _source->HasPromotionEntrance()
      .Subscribe([this](const auto& gift) { SetTimeOutGiftEntrance(gift); })
      .EndWith(*this);
}

void FloatingGiftEntranceView::SetTimeOutGiftEntrance(const PurchaseDataSource::Gift& gift) {
  _countDown.End();
  timeOutGiftBtn->GetObject().SetActive(gift != nullptr);
  if (!gift) return;
  core::SetOnClickListener(*timeOutGiftBtn, [this, gift] { _objects->ShowTaskAsync(gift->name).Forget(); });

  bool ends = gift->end_time > 0;
  giftCountDown->GetObject().SetActive(ends);
  if (!ends) return;
  _countDown = widgets::CountDownTo(gift->end_time, giftCountDown,
                                    [this] { timeOutGiftBtn->GetObject().SetActive(false); });
}

}  // namespace tidewheel::store
