#include "engine/web/web_client.h"

#include "engine/web/transfer_thread.h"

namespace tidewheel {

WebClient::WebClient() : _thread(std::make_unique<TransferThread>()) {}
WebClient::~WebClient() = default;

Task<WebResponse> WebClient::SendAsync(WebRequest request, CancelToken token) {
  token.ThrowIfCancelled();
  std::optional<Loop::Hold> hold;
  if (_holdsClock) {
    hold.emplace();
  } else {
    request.timeout *= 10;  // of real time, in which this game may stand still while others play
  }
  auto answer = _thread->Start(std::move(request));
  co_await answer->arrived.GetTask().With(token);
  co_return std::move(answer->response);
}

}  // namespace tidewheel
