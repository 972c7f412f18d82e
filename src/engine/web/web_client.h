#pragma once

#include <memory>

#include "engine/task/task.h"
#include "engine/web/web_request.h"

namespace tidewheel {

class IWebClient {
 public:
  virtual ~IWebClient() = default;

  // Ends with the answer or with what kept it from coming; never fails. Only the token, or cancelling the
  // task, aborts the transfer: it goes on when whoever awaits it is gone.
  //
  // A Post reaches the server at most once; redirects are followed.
  virtual Task<WebResponse> SendAsync(WebRequest request, CancelToken token = {}) = 0;
};

// Sends over the network, on a thread of its own, any number of requests at a time. Connections are kept, and
// certificates always checked: against those of the system, or the file that SSL_CERT_FILE names.
// Cookies are kept as long as this is, in memory, and go back to the host and port that has set them, with
// requests that ask for it.
class WebClient : public IWebClient, public Scoped {
 public:
  WebClient();
  ~WebClient() override;

  Task<WebResponse> SendAsync(WebRequest request, CancelToken token = {}) override;

  // The virtual clock stands still until an answer is there, unless the server lets it pass meanwhile.
  void SetHoldsClock(bool holds) { _holdsClock = holds; }
  bool HoldsClock() const { return _holdsClock; }

 private:
  bool _holdsClock = true;
  std::unique_ptr<class TransferThread> _thread;
};

}  // namespace tidewheel
