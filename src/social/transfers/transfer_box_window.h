/*
 * Declares the transfer window and the settings that decide who may use it. SetReceiver has to
 * come before a sending, because SendAsync takes id and nickname from what it stored. Input goes
 * to the amount that Current returns and Show draws from the same one, so a choice on one tab
 * leaves the other's alone.
 */
#pragma once

#include "account/current_user.h"
#include "account/people/user_profile_entrance.h"
#include "account/store_windows.h"
#include "engine/controls/slider.h"
#include "engine/controls/typing/input_field.h"
#include "engine/inject/injected.h"
#include "shell/dialogs/dialog_window.h"
#include "social/transfers/transfer_amount.h"
#include "widgets/hints/tool_tip.h"

namespace tidewheel::social {

struct TransferSettings {
  // When false, TransferBoxEntrance hides itself; the window doesn't ask.
  bool canSendTransfer = true;
  // Both are minimum levels. The entrance checks the one for coins before the window opens, the
  // window checks the one for gems when its tab is clicked.
  int canSendCoinVipLevel = 3, canSendGemVipLevel = 4;  // gold and ruby, as the texts say
};

// Lets the player choose coins or gems for another, and send them. It changes no balance: the server tells.
class TransferBoxWindow : public Component {
 public:
  static constexpr const char* prefab = "social/transfers/window";

  void SetReceiver(const net::UserInfo& info);

 private:
  void Started() override;

  // Returns a reference, so that calls on it change the stored amount. Flipping _isCoin is all
  // that a switch of currency takes.
  TransferAmount& Current() { return _isCoin ? _coins : _gems; }
  void ClickGemTab();
  void Choose(bool isCoin);
  void InputSendAmount(const std::string& text);
  // The component `at` is where the tip appears, and also decides its side.
  void Report(TransferAmount::Limit limit, const Component& at);
  void Tip(widgets::TipType type, std::string_view term, const Component& at);
  void Show();

  void Send();
  void OfferStore(std::string_view term, account::StoreProductType tab);
  Task<> SendAsync(bool isCoin, int64_t amount);

  Ref<account::UserProfileEntrance> receiver;
  Ref<Button> coinTab, gemTab, decrease, increase, send;
  Sprite inactiveTab, activeTab, coinIcon, gemIcon;
  Ref<InputField> sendAmount;
  Ref<Image> sendIcon;
  Ref<Slider> slider;
  Ref<Text> tax, remainCoin, remainGem;

  Injected<TransferSettings> _settings;
  Injected<account::CurrentUser> _user;
  Injected<account::UserDataSource> _users;
  Injected<account::IStoreWindows> _store;
  Injected<shell::DialogWindow::Factory> _dialogs;
  Injected<widgets::ToolTip::Factory> _toolTips;

  net::UserInfo _receiver;
  TransferAmount _coins = TransferAmount::OfCoins(), _gems = TransferAmount::OfGems();
  bool _isCoin = true;
  bool _isShowing = false;  // a value that the slider's new range moves is no choice of the player's

  BOOST_DESCRIBE_CLASS(TransferBoxWindow, (Component), (), (),
                       (receiver, coinTab, gemTab, decrease, increase, send, inactiveTab, activeTab, coinIcon,
                        gemIcon, sendAmount, sendIcon, slider, tax, remainCoin, remainGem, _settings, _user,
                        _users, _store, _dialogs, _toolTips))
};

}  // namespace tidewheel::social
