#pragma once

#include "account/items/assets_view.h"
#include "account/people/current_user_redeem_code_info.h"
#include "engine/controls/typing/input_field.h"
#include "engine/inject/injected.h"
#include "shell/bridges/qr/qr_picture.h"
#include "shell/bridges/qr/scan_qr_code_window.h"
#include "shell/dialogs/dialog_window.h"
#include "shell/global_common_config_data_source.h"
#include "shell/resources/game_object_factory.h"
#include "widgets/buttons/copy_button.h"

namespace tidewheel::store {

// The way to the codes, where the server has them switched on.
class RedeemCodeEntry : public Component {
 private:
  void Started() override;
  Task<> OpenAsync(Task<bool> told);

  Ref<Button> _enterBtn;
  Injected<shell::GlobalCommonConfigDataSource> _globalCommonConfig;
  Injected<account::CurrentUserRedeemCodeInfo> _redeemCodeInfo;
  Injected<shell::GameObjectFactory> _factory;
  Injected<net::SystemStatus> _status;

  BOOST_DESCRIBE_CLASS(RedeemCodeEntry, (Component), (), (),
                       (_enterBtn, _globalCommonConfig, _redeemCodeInfo, _factory, _status))
};

// Redeems the code of another player, typed or scanned.
class InputRedeemCodePanel : public Component {
 private:
  void Started() override;
  Task<> ScanAsync();
  void Redeem(const std::string& code);

  Ref<InputField> _inputField;
  Ref<Button> _receiveBtn, _qrBtn;
  Injected<account::CurrentUserRedeemCodeInfo> _redeemManager;
  Injected<shell::DialogWindow::Factory> _dialog;
  Injected<shell::GameObjectFactory> _objects;

  BOOST_DESCRIBE_CLASS(InputRedeemCodePanel, (Component), (), (),
                       (_inputField, _receiveBtn, _qrBtn, _redeemManager, _dialog, _objects))
};

// The player's own code, what it brings, and how many have redeemed it.
class RedeemQRCodeWindow : public Component {
 private:
  void Started() override;

  Ref<shell::QrPicture> _qr;
  Ref<Button> _saveToAlbum;
  Ref<Object> _hintTxt;
  Ref<Text> _codeTxt, _peopleCount;
  Ref<widgets::CopyButton> _copy;
  Ref<account::AssetsView> _assetsView;
  Injected<account::CurrentUserRedeemCodeInfo> _info;

  BOOST_DESCRIBE_CLASS(RedeemQRCodeWindow, (Component), (), (),
                       (_qr, _saveToAlbum, _hintTxt, _codeTxt, _peopleCount, _copy, _assetsView, _info))
};

}  // namespace tidewheel::store
