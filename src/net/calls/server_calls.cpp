#include "net/calls/server_calls.h"

namespace tidewheel::net {

CancelSource RunFromServer(IEventQueueHttpClient& client, RunFromServerRequest request,
                           RunFromServerCallbacks callbacks) {
  CancelSource call;
  client.RunFromServerAsync(std::move(request), std::move(callbacks), call.Token()).Forget();
  return call;
}

Task<bool> RunEventQueueAsync(IEventQueueHttpClient& client, RunFromServerRequest request) {
  auto hasRun = [](Task<bool> call) -> Task<bool> {
    co_await call.WhenEnded();
    co_return call.Status() == TaskStatus::Done&& call.Value();
  };
  return hasRun(client.RunFromServerAsync(std::move(request)));
}

}  // namespace tidewheel::net
