#pragma once

#include "engine/json/record.h"
#include "net/calls/event_queue_http_client.h"

// Common shapes of a call to the game server.
namespace tidewheel::net {

// Sends, and leaves the rest to the callbacks. Cancel the source to give the call up; it may as well be
// dropped.
CancelSource RunFromServer(IEventQueueHttpClient& client, RunFromServerRequest request,
                           RunFromServerCallbacks callbacks = {});

// Whether the server has done what was asked, and all events have run. Never fails.
Task<bool> RunEventQueueAsync(IEventQueueHttpClient& client, RunFromServerRequest request);

// The record that the answer holds; none where it holds nothing, after an error or a refusal.
template <class T>
Task<std::optional<T>> GetObjectAsync(IEventQueueHttpClient& client, RunFromServerRequest request,
                                      bool handleErrorDefault = true, CancelToken token = {}) {
  auto read = [](Task<ServerResponse> response) -> Task<std::optional<T>> {
    Json content = (co_await std::move(response)).content;
    if (content.IsNone()) co_return std::nullopt;
    co_return FromJson<T>(content);
  };
  return read(client.GetResponseAsync(std::move(request), handleErrorDefault, std::move(token)));
}

}  // namespace tidewheel::net
