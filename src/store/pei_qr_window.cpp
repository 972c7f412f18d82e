#include "store/pei_qr_window.h"

#include "core/scene/scene_objects.h"

namespace tidewheel::store {

void PeiQRWindow::Set(const Order& order) {
  Scope::Enter own(GetScope());
  if (_canCancelOrder) {
    core::SetOnClickListener(*_cancelOrderBtn, [this, id = order.id] {
      _payManager->CancelOrder(id, [this] { GetObject().Destroy(); });
    });
  }
  core::SetOnClickListener(*_confirmBtn, [this] { _payManager->ConfirmPay(); });
  _saveToAlbumBtn->GetObject().SetActive(_canSaveToAlbum);

  _peiHintTxt->SetText(order.hint);
  core::SetThousandFormatLongAndVisible(*_coin, order.coin);
  core::SetTextAndVisible(*_gem, order.gems > 0 ? std::to_string(order.gems) : "");
  _price->SetText(order.price);

  if (!_generateQRCode) {
    _qr->FetchAsync(order.qr_code).Forget();
  } else if (!order.qr_code.empty()) {
    _qr->Encode(order.qr_code);
  }
}

}  // namespace tidewheel::store
