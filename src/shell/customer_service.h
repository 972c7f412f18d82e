#pragma once

#include "core/localize_manager.h"
#include "shell/dialog_window.h"

namespace tidewheel::shell {

// Where players get help.
class ICustomerService {
 public:
  virtual ~ICustomerService() = default;
  // Opens the chat with the one of this user id.
  virtual void OpenChat(std::string userId) = 0;
};

// Until the game has chats.
class CustomerServiceStandIn : public ICustomerService, public Scoped {
 public:
  explicit CustomerServiceStandIn(DialogWindow::Factory& dialogs) : _dialogs(dialogs) {}
  void OpenChat(std::string) override { _dialogs.CreateOk(core::Localized("coming_soon")); }

 private:
  DialogWindow::Factory& _dialogs;
};

}  // namespace tidewheel::shell
