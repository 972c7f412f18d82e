/*
 * Opens the transfer window for the user last given through SetUser. Started hides the whole
 * object where transfers are switched off. Otherwise a click checks the VIP level for coins,
 * explains the highest right he holds if that hasn't been done yet, and then shows the window with
 * the receiver filled in.
 */
#include "social/transfers/transfer_box_entrance.h"

#include "core/text/localize_manager.h"
#include "engine/platform/own_key.h"

namespace tidewheel::social {

void TransferBoxEntrance::Started() {
  if (!_settings->canSendTransfer) return GetObject().SetActive(false);
  entrance->Clicked()
      .Subscribe([this] {
        if (_receiver) OpenAsync(*_receiver).Forget();
      })
      .EndWith(*this);
}

// The receiver comes by value: the coroutine waits on a dialog, and SetUser may replace _receiver
// meanwhile.
Task<> TransferBoxEntrance::OpenAsync(net::UserInfo receiver) {
  if (!_user->Vip.IsReachVip(_settings->canSendCoinVipLevel)) {
    _dialogs->CreateOk(core::Localized("Dialog/above_gold_vip"));
    co_return;
  }
  const bool canSendGem = _user->Vip.IsReachVip(_settings->canSendGemVipLevel);
  // The key holds both the right and the user id, so rising from coins to gems brings a second
  // notice, and another account gets its own.
  const std::string key = OwnKey(
      *_preferences, fmt::format("__can_send_{}_notified_{}", canSendGem ? "gem" : "coin", _user->UserId()));
  if (!_preferences->Has(key)) {
    co_await _dialogs->CreateOkAsync({}, core::Localized(canSendGem ? "Dialog/ruby_vip_can_transfer_gems"
                                                                    : "Dialog/gold_vip_can_transfer_coin"));
    // Written after the dialog has ended, so a notice that is cut short comes again.
    _preferences->SetInteger(key, 1);
  }
  auto fill = [receiver](TransferBoxWindow& box) { box.SetReceiver(receiver); };
  _objects->ShowTaskAsync<TransferBoxWindow>(fill).Forget();
}

}  // namespace tidewheel::social
