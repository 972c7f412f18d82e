#pragma once

#include "engine/json/record.h"
#include "net/calls/event_queue_http_client.h"

// The ways to ask the game server. Whatever was sent goes on when its sender is gone; only hooks and handlers
// of his end with him.
namespace tidewheel::net {

// A call that is under way. It may as well be dropped. Its ends tell whether the server has done what was
// asked, whatever becomes of the events of its answer. They never fail; those of a call that is given up are
// cancelled.
struct ServerCall {
  Task<bool> done;    // the answer is there, and its events run next
  Task<bool> played;  // they have run
};

// Has the server do something.
ServerCall RunFromServer(EventQueueHttpClient& client, RunFromServerRequest request,
                         RunFromServerCallbacks callbacks = {}, CancelToken token = {});

// For a call that the game makes by itself, and perhaps again and again: the player isn't told when no answer
// comes, whoever is gone then, and reads the same words of a refusal once.
RunFromServerCallbacks Quietly(bool isQuiet = true);

// Asks for something that one event of the answer tells, and that nobody else handles then:
//
//   std::optional<VipLobbyData> hall = co_await net::AskAsync<VipLobbyData>(
//       _httpClient, {.api = "/games/vip_hall", .isBusy = true}, "render_vip_hall");
//
// Ends with that event; those behind it run next. None when there is no such event, for whatever reason.
template <class T>
Task<std::optional<T>> AskAsync(EventQueueHttpClient& client, RunFromServerRequest request, std::string type,
                                RunFromServerCallbacks callbacks = {}) {
  const Scope::Enter apart(Scope::Root());
  const Completion<std::optional<T>> answer;
  callbacks.On(std::move(type), [answer](const T& told) { answer.Set(told); });
  auto end = [](Task<bool> played, Completion<std::optional<T>> answer) -> Task<> {
    co_await played.WhenEnded();
    if (played.Status() == TaskStatus::Cancelled) answer.Cancel();
    answer.Set(std::nullopt);
  };
  end(RunFromServer(client, std::move(request), std::move(callbacks)).played, answer).Forget();
  return answer.GetTask();
}

// Asks for something that is the whole answer, which has no events then. None where it holds nothing, after
// an error or a refusal.
template <class T>
Task<std::optional<T>> GetObjectAsync(EventQueueHttpClient& client, RunFromServerRequest request,
                                      bool handleErrorDefault = true, CancelToken token = {}) {
  auto read = [](Task<ServerResponse> response) -> Task<std::optional<T>> {
    Json content = (co_await std::move(response)).content;
    if (content.IsNone()) co_return std::nullopt;
    co_return FromJson<T>(content);
  };
  return read(client.GetResponseAsync(std::move(request), handleErrorDefault, std::move(token)));
}

}  // namespace tidewheel::net
