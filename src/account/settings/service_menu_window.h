#pragma once

#include "account/settings/service_menu.h"
#include "engine/controls/button.h"
#include "engine/inject/injected.h"
#include "engine/platform/url_opener.h"
#include "engine/ui/graphics/text.h"
#include "shell/dialogs/dialog_window.h"

namespace tidewheel::account {

// One way to reach the customer service: a row of the window.
struct ServiceMenuItem {
  Ref<Object> row;
  Ref<Text> account;
  Ref<Button> button;
};
BOOST_DESCRIBE_STRUCT(ServiceMenuItem, (), (row, account, button))

// Shows how to reach the customer service: accounts to copy, and pages to open.
class ServiceMenuWindow : public Component {
 private:
  void Created() override;
  void Show(const ServiceAccounts& accounts);

  ServiceMenuItem _weChatItem, _lineItem;  // their buttons copy
  ServiceMenuItem _fbItem, _webItem, _emailItem;
  Ref<Text> _serviceOnlineTimeHintTxt;
  Injected<ServiceMenu> _serviceMenu;
  Injected<IUrlOpener> _urls;
  Injected<shell::DialogWindow::Factory> _dialogs;

  BOOST_DESCRIBE_CLASS(ServiceMenuWindow, (Component), (), (),
                       (_weChatItem, _lineItem, _fbItem, _webItem, _emailItem, _serviceOnlineTimeHintTxt,
                        _serviceMenu, _urls, _dialogs))
};

}  // namespace tidewheel::account
