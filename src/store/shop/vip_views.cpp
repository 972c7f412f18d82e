#include "store/shop/vip_views.h"

#include "core/text/localize_manager.h"

namespace tidewheel::store {

void StoreVipController::Started() {
  infoButton->Clicked().Subscribe([this] { _store->OpenVipTable(); }).EndWith(*this);
  _vip->VipObservable().Subscribe([this] { Set(); }).EndWith(*this);
}

void StoreVipController::Set() {
  current->Set(_vip->CurrentVip());
  next->Set(_vip->NextVip());
  if (_vip->IsMaxVip()) {
    next->icon->GetObject().SetActive(false);
    if (next->name) next->name->SetText(core::Localized("Dialog/reach_max"));
  }
  int64_t points = _vip->Vp(), goal = _vip->IsMaxVip() ? points : _vip->VpNext();
  progressText->SetText(fmt::format("{}/{}", points, goal));
  progressBar->SetFillAmount(points < goal ? static_cast<float>(points) / goal : 1);
}

void VipInfoMessage::Started() {
  auto explain = [this] {
    _infoButton->SetInteractable(false);
    _tipFactory->Create(*_toolTip).Render(core::Localized(_infoLanguage), _infoButton->GetObject(), 1.5,
                                          [this] { _infoButton->SetInteractable(true); });
  };
  _infoButton->Clicked().Subscribe(explain).EndWith(*this);
}

}  // namespace tidewheel::store
