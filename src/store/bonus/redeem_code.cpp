#include "store/bonus/redeem_code.h"

#include "core/text/localize_manager.h"

namespace tidewheel::store {

void RedeemCodeEntry::Started() {
  if (!_globalCommonConfig->Data().enable_redeem_code) return _enterBtn->GetObject().SetActive(false);
  _enterBtn->Clicked()
      .Subscribe([this, told = _redeemCodeInfo->GetData()] { return OpenAsync(told); })
      .EndWith(*this);
}

Task<> RedeemCodeEntry::OpenAsync(Task<bool> told) {
  Subscription busy = _status->EnterBusy();
  if (!co_await told) co_await _redeemCodeInfo->GetData();
  busy.End();
  const bool isAllowed = _redeemCodeInfo->Info().Current().redemption_allowed;
  _factory->ShowTaskAsync(isAllowed ? "store/bonus/own_code" : "store/bonus/enter_code").Forget();
}

void InputRedeemCodePanel::Started() {
  _receiveBtn->Clicked().Subscribe([this] { Redeem(_inputField->GetText()); }).EndWith(*this);
  _qrBtn->Clicked().Subscribe([this] { return ScanAsync(); }).EndWith(*this);
}

Task<> InputRedeemCodePanel::ScanAsync() {
  auto scanner = co_await _objects->CreateTaskAsync<shell::ScanQRCodeWindow>();
  if (!scanner) co_return;
  auto take = [this](const std::string& text) {
    Redeem(text.find("code=") == text.npos ? "" : text.substr(text.rfind('=') + 1));
  };
  scanner->OnScanResult().Subscribe(take).EndWith(*this);
}

void InputRedeemCodePanel::Redeem(const std::string& code) {
  if (code.empty()) return _dialog->CreateOk(core::Localized("Dialog/invalid_qr_code"));
  _redeemManager->GetAward(code);
}

void RedeemQRCodeWindow::Started() {
  auto show = [this](const account::RedemptionInfo& info) {
    _peopleCount->SetText(std::to_string(info.redemption_count));
    _assetsView->Set(info.assets);
  };
  _info->Info().Values().Subscribe(show).EndWith(*this);

  const std::string& text = _info->Info().Current().redeem_code;
  _hintTxt->SetActive(text.empty());
  _copy->GetObject().SetActive(!text.empty());
  _saveToAlbum->SetInteractable(!text.empty());
  if (text.empty()) return;
  _codeTxt->SetText(_info->RedeemCode());
  _copy->SetCopyText(_info->RedeemCode());
  _qr->Encode(text);
}

}  // namespace tidewheel::store
