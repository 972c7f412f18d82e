#pragma once

#include "account/settings/service_menu_window.h"
#include "shell/customer_service.h"

namespace tidewheel::account {

// Until the game has chats: shows the other ways to reach the service.
class CustomerService : public shell::ICustomerService, public Scoped {
 public:
  explicit CustomerService(ServiceMenuWindow::Factory& menu) : _menu(menu) {}
  void OpenChat(std::string) override { _menu.CreateTaskAsync().Forget(); }

 private:
  ServiceMenuWindow::Factory& _menu;
};

}  // namespace tidewheel::account
