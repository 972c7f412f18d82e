#include "engine/web/web_client.h"

#include "engine/task/loop.h"
#include "engine/web/transfer_thread.h"

namespace tidewheel {

// A request that somebody waits for. Its end aborts the transfer, unless that has ended.
struct WebClient::Pending {
  Pending(WebClient& client, WebRequest request)
      : client(client), id(++client._lastId), progress(std::exchange(request.progress, nullptr)) {
    client._pending[id] = this;
    client._thread->Start(id, std::move(request), progress != nullptr);
  }
  Pending(const Pending&) = delete;
  ~Pending() {
    client._pending.erase(id);
    if (!answered.IsSet()) client._thread->Abort(id);
  }

  WebClient& client;
  uint64_t id;
  std::function<void(int64_t, int64_t)> progress;
  Loop::Hold hold;
  Completion<> answered;
  WebResponse response;
};

WebClient::WebClient() : _thread(std::make_unique<TransferThread>(*this)) {}
WebClient::~WebClient() = default;

Task<WebResponse> WebClient::SendAsync(WebRequest request, CancelToken token) {
  token.ThrowIfCancelled();
  Pending pending(*this, std::move(request));
  co_await pending.answered.GetTask().With(token);
  co_return std::move(pending.response);
}

void WebClient::Progress(uint64_t id, int64_t received, int64_t total) {
  auto place = _pending.find(id);
  if (place == _pending.end()) return;
  auto progress = place->second->progress;  // may end the request
  progress(received, total);
}

void WebClient::Finish(uint64_t id, WebResponse response) {
  auto place = _pending.find(id);
  if (place == _pending.end()) return;
  place->second->response = std::move(response);
  auto answered = place->second->answered;
  answered.Set();
}

}  // namespace tidewheel
