#pragma once

#include "engine/platform/url_opener.h"
#include "net/calls/event_queue_http_client.h"
#include "shell/dialogs/dialog_window.h"
#include "store/products.h"

namespace tidewheel::store {

// Orders in the channels beside the phone's store. The server keeps them: it sends the player to a page
// where he pays, and tells by its events what he gets.
class PayManager : public Scoped {
 public:
  PayManager(net::EventQueueHttpClient& httpClient, shell::DialogWindow::Factory& dialogs,
             net::EventHandleMethodMap& events, IUrlOpener& urls);

  // The channel is one of "method1" to "method4".
  void Order(const std::string& channel, const ProductInfo& product, Handler<void()> onSuccess);
  // The player says that he has paid.
  void ConfirmPay();
  // Once he has confirmed that.
  void CancelOrder(const std::string& orderId, Handler<void()> cancelSuccess);

 private:
  net::EventQueueHttpClient& _httpClient;
  shell::DialogWindow::Factory& _dialogs;
};

}  // namespace tidewheel::store
