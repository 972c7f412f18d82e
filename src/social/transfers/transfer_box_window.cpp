/*
 * Runs the transfer form: the inputs change the current TransferAmount, and Show redraws the form
 * from it. Coins and gems have an amount each, and both are refreshed when either balance changes,
 * so a switch of tabs keeps what was chosen on the other. Send offers the store when a remainder
 * is below zero; otherwise it asks for confirmation and calls the server.
 */
#include "social/transfers/transfer_box_window.h"

#include <charconv>

#include "core/text/localize_manager.h"
#include "core/text/number_text.h"
#include "engine/stream/combine.h"
#include "engine/text/text_tags.h"

namespace tidewheel::social {
namespace {

// A remainder of 0 still suffices and is shown as a number; only below 0 does the term take its
// place.
std::string RemainText(int64_t amount, std::string_view termOfLack) {
  return amount < 0 ? core::Localized(termOfLack) : core::ToShortNumber(static_cast<double>(amount));
}

}  // namespace

void TransferBoxWindow::SetReceiver(const net::UserInfo& info) {
  _receiver = info;
  receiver->SetData(info.avatar, info.nickname, info.id);
}

void TransferBoxWindow::Started() {
  // The slider counts units, not amounts: were the unit 1000, position 3 would send 3000.
  slider->SetWhole(true);
  // Each amount needs both balances, since the tax is in gems even when coins are sent.
  CombineLatest(_user->Balance.Coin().Values(), _user->Balance.Gem().Values())
      .Subscribe([this](int64_t coin, int64_t gem) {
        _coins.Set(coin, gem);
        _gems.Set(coin, gem);
        Show();
      })
      .EndWith(*this);

  coinTab->Clicked().Subscribe([this] { Choose(true); }).EndWith(*this);
  gemTab->Clicked().Subscribe([this] { ClickGemTab(); }).EndWith(*this);
  decrease->Clicked().Subscribe([this] { Report(Current().Decrease(), *decrease); }).EndWith(*this);
  increase->Clicked().Subscribe([this] { Report(Current().Increase(), *increase); }).EndWith(*this);
  send->Clicked().Subscribe([this] { Send(); }).EndWith(*this);
  // While he types, the field holds plain digits that InputSendAmount can parse; Show puts the
  // formatted number back once he has ended.
  sendAmount->Begun()
      .Subscribe([this] {
        sendAmount->SetKind(TextKind::Integer);
        sendAmount->SetText(std::to_string(Current().SendAmount()));
      })
      .EndWith(*this);
  sendAmount->Ended().Subscribe([this](const std::string& text) { InputSendAmount(text); }).EndWith(*this);
  slider->ValueChanged()
      .Subscribe([this](float count) {
        // Taken as a choice, a move made by SetRange would overwrite the count and call Show from
        // within Show.
        if (_isShowing) return;
        Current().SetSendUnitCount(static_cast<int64_t>(count));
        Show();
      })
      .EndWith(*this);
}

void TransferBoxWindow::ClickGemTab() {
  // The level is asked only on the way from coins to gems; with gems already chosen, a click just
  // redraws.
  if (!_isCoin || _user->Vip.IsReachVip(_settings->canSendGemVipLevel)) return Choose(false);
  Tip(widgets::TipType::BottomMiddleLeft, "Dialog/vip_below_ruby", *gemTab);
}

void TransferBoxWindow::Choose(bool isCoin) {
  _isCoin = isCoin;
  Show();
}

void TransferBoxWindow::InputSendAmount(const std::string& text) {
  int64_t amount = 0;
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), amount);
  // The whole text must be one number: "12a" yields 12 but stops before the end, while an empty
  // text or a number beyond int64_t gives an error. In these cases the amount stays, and Show
  // writes it back.
  if (error != std::errc() || end != text.data() + text.size()) return Show();
  Report(Current().SetSendAmount(amount), *sendAmount);
}

// Redraws even when a limit was met, as the amount may have changed on the way to it.
void TransferBoxWindow::Report(TransferAmount::Limit limit, const Component& at) {
  if (limit != TransferAmount::Limit::None) {
    // Compared by address: the decrease button has its tip on one side, the increase button and
    // the input field on the other.
    Tip(&at == decrease.Get() ? widgets::TipType::BottomMiddleLeft : widgets::TipType::BottomMiddleRight,
        limit == TransferAmount::Limit::Least ? "can_not_decrease" : "can_not_increase", at);
  }
  Show();
}

void TransferBoxWindow::Tip(widgets::TipType type, std::string_view term, const Component& at) {
  _toolTips->Create(type).Render(core::Localized(term), at.GetObject(), 1.5);
}

void TransferBoxWindow::Show() {
  const TransferAmount& amount = Current();
  coinTab->GetObject().GetNeeded<Image>().SetSprite(_isCoin ? activeTab : inactiveTab);
  gemTab->GetObject().GetNeeded<Image>().SetSprite(_isCoin ? inactiveTab : activeTab);
  sendIcon->SetSprite(_isCoin ? coinIcon : gemIcon);

  // The range comes before the value, so that the count is set against the new bounds and not the
  // old ones. The flag covers just this call, and must be down again before the player can move
  // the slider.
  _isShowing = true;
  slider->SetRange(static_cast<float>(amount.MinSendUnitCount()),
                   static_cast<float>(amount.MaxSendUnitCount()));
  _isShowing = false;
  slider->SetSilently(static_cast<float>(amount.SendUnitCount()));

  // A balance that changes while he types leaves his digits alone.
  if (!sendAmount->IsEdited()) {
    sendAmount->SetKind(TextKind::Any);
    sendAmount->SetText(core::ToFormatNumber(amount.SendAmount()));
  }
  tax->SetText(core::ToFormatNumber(amount.Tax()));
  remainCoin->SetText(RemainText(amount.RemainCoin(), "Dialog/coin_not_enough"));
  remainGem->SetText(RemainText(amount.RemainGem(), "Dialog/gems_not_enough"));
}

void TransferBoxWindow::Send() {
  // Coins are checked first, so when both fall short only the coin dialog appears.
  if (Current().RemainCoin() < 0) {
    return OfferStore("Dialog/transfer_failed_coin_not_enough", account::StoreProductType::Coin);
  }
  if (Current().RemainGem() < 0) {
    return OfferStore("Dialog/transfer_failed_gems_not_enough", account::StoreProductType::Gem);
  }
  // Currency and amount go as values: a new balance or another tab while the dialog is open
  // doesn't alter what he confirms.
  SendAsync(_isCoin, Current().SendAmount()).Forget();
}

void TransferBoxWindow::OfferStore(std::string_view term, account::StoreProductType tab) {
  _dialogs->CreateOk({}, core::Localized(term), [this, tab] { _store->OpenStore(tab); });
}

Task<> TransferBoxWindow::SendAsync(bool isCoin, int64_t amount) {
  // The name comes last: nothing in it is taken for a place to be filled.
  auto say = [&](std::string_view term) {
    // The captured references point into the coroutine's frame, so the lambda still works after
    // each co_await.
    return core::Localized(term, {{"{N}", core::ToFormatNumber(amount)},
                                  {"{M}", core::Localized(isCoin ? "Dialog/coins" : "Dialog/gems")},
                                  {"{S}", EscapeTags(_receiver.nickname)}});
  };
  const bool isConfirmed = co_await _dialogs->CreateOkCancelAsync(core::Localized("transfer_confirm_title"),
                                                                  say("transfer_confirm_content"),
                                                                  core::Localized("transfer_confirm"));
  if (!isConfirmed) co_return;

  Task<bool> sent = isCoin ? _users->SendCoin(_receiver.id, amount) : _users->SendGem(_receiver.id, amount);
  // On false this method shows nothing of its own.
  if (co_await sent) _dialogs->CreateOk(say("transfer_success_content"));
}

}  // namespace tidewheel::social
