#include "account/settings/service_menu.h"

namespace tidewheel::account {

ServiceMenu::ServiceMenu(net::IEventQueueHttpClient& httpClient, net::EventHandleMethodMap& events)
    : _httpClient(httpClient) {
  events.Register("customer_service_info",
                  {*this, [this](const ServiceAccounts& accounts) { _accounts.Set(accounts); }});
}

void ServiceMenu::RequestUpdateServiceAccount() {
  bool hasData = _accounts.Current() != ServiceAccounts();
  _httpClient.RunFromServerAsync({.api = "customer_services", .isBusy = !hasData}).Forget();
}

}  // namespace tidewheel::account
