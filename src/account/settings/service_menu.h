#pragma once

#include <string>

#include "engine/stream/property.h"
#include "net/calls/event_queue_http_client.h"
#include "net/events/event_handle_method_map.h"

namespace tidewheel::account {

// How players reach the customer service. What it hasn't is empty.
struct ServiceAccounts {
  std::string wechat_account, line_account;
  std::string fb_account, fb_url;
  std::string web_page, web_url;
  std::string email_account;
  std::string online_time_start, online_time_end;

  friend bool operator==(const ServiceAccounts&, const ServiceAccounts&) = default;
};
BOOST_DESCRIBE_STRUCT(ServiceAccounts, (),
                      (wechat_account, line_account, fb_account, fb_url, web_page, web_url, email_account,
                       online_time_start, online_time_end))

// Knows what the server last told of that.
class ServiceMenu : public Scoped {
 public:
  ServiceMenu(net::EventQueueHttpClient& httpClient, net::EventHandleMethodMap& events);

  const ReadOnlyProperty<ServiceAccounts>& Accounts() const { return _accounts; }
  // Asks the server for news. The player has to wait only when there is nothing to show yet.
  void RequestUpdateServiceAccount();

 private:
  net::EventQueueHttpClient& _httpClient;
  Property<ServiceAccounts> _accounts;
};

}  // namespace tidewheel::account
