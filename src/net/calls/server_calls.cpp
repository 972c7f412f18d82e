#include "net/calls/server_calls.h"

namespace tidewheel::net {

ServerCall RunFromServer(EventQueueHttpClient& client, RunFromServerRequest request,
                         RunFromServerCallbacks callbacks, CancelToken token) {
  const Scope::Enter apart(Scope::Root());
  const Completion<bool> done;
  callbacks.OnSucceeded([done] { done.Set(true); });
  auto play = [](Task<bool> call, Completion<bool> done) -> Task<bool> {
    co_await call.WhenEnded();
    if (call.Status() == TaskStatus::Cancelled) done.Cancel();
    done.Set(false);  // unless it is
    co_return co_await done.GetTask();
  };
  return {done.GetTask(),
          play(client.RunFromServerAsync(std::move(request), std::move(callbacks), std::move(token)), done)};
}

RunFromServerCallbacks Quietly(bool isQuiet) {
  const Scope::Enter apart(Scope::Root());
  RunFromServerCallbacks callbacks;
  return isQuiet ? callbacks.OverrideErrorHandle([] {}).SayOnce() : callbacks;
}

}  // namespace tidewheel::net
