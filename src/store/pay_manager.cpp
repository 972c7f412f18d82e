#include "store/pay_manager.h"

#include "core/text/localize_manager.h"
#include "net/calls/server_calls.h"
#include "shell/dialogs/open_page.h"

namespace tidewheel::store {

PayManager::PayManager(net::EventQueueHttpClient& httpClient, shell::DialogWindow::Factory& dialogs,
                       net::EventHandleMethodMap& events, IUrlOpener& urls)
    : _httpClient(httpClient), _dialogs(dialogs) {
  events.Register("render_url", {*this, [this, &urls](const Json& event) {
                                   const std::string url = event["url"].Text();
                                   if (!url.empty()) shell::OpenPage(urls, _dialogs, url);
                                 }});
  events.Register("channel_unavailable",
                  {*this, [this] { _dialogs.CreateOk(core::Localized("Dialog/pay_channel_unavailable")); }});
}

void PayManager::Order(const std::string& channel, const ProductInfo& product, Handler<void()> onSuccess) {
  net::RunFromServer(
      _httpClient,
      {.api = "orders",
       .httpMethod = "POST",
       .parameters = {{"product_id", product.sku}, {"sub_type", channel}, {"pack", product.pack}},
       .isBusy = true,
       .isSentOnce = true},
      net::RunFromServerCallbacks().OnSucceeded(std::move(onSuccess)));
}

void PayManager::ConfirmPay() { net::RunFromServer(_httpClient, {.api = "orders/check", .isBusy = true}); }

void PayManager::CancelOrder(const std::string& orderId, Handler<void()> cancelSuccess) {
  auto cancel = [=, this] {
    net::RunFromServer(_httpClient,
                       {.api = "orders/" + PathSegment(orderId), .httpMethod = "DELETE", .isBusy = true},
                       net::RunFromServerCallbacks().OnSucceeded(cancelSuccess));
  };
  _dialogs.CreateOkCancel({}, core::Localized("Dialog/confirm_cancel_order"), core::Localized("yes"),
                          {*this, cancel}, {}, {});
}

}  // namespace tidewheel::store
