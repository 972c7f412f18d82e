/*
 * Asks the server for the customer service contacts and keeps them; they arrive through the event,
 * not as the request's result.
 */
#include "account/settings/service_menu.h"

#include "net/calls/server_calls.h"

namespace tidewheel::account {

ServiceMenu::ServiceMenu(net::EventQueueHttpClient& httpClient, net::EventHandleMethodMap& events)
    : _httpClient(httpClient) {
  events.Register("customer_service_info",
                  {*this, [this](const ServiceAccounts& accounts) { _accounts.Set(accounts); }});
}

void ServiceMenu::RequestUpdateServiceAccount() {
  // All fields empty counts as nothing to show.
  bool hasData = _accounts.Current() != ServiceAccounts();
  net::RunFromServer(_httpClient, {.api = "customer_services", .isBusy = !hasData});
}

}  // namespace tidewheel::account
