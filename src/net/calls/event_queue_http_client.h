#pragma once

#include <set>

#include "engine/inject/container.h"
#include "engine/web/web_client.h"
#include "net/analytics.h"
#include "net/calls/run_from_server_callbacks.h"
#include "net/calls/run_from_server_request.h"
#include "net/calls/system_status.h"
#include "net/events/event_queue_runner.h"

namespace tidewheel::net {

// What the server answered; none when it refused (400 to 499), gave an error or couldn't be reached.
struct ServerResponse {
  Json content;
  bool isError = false;  // the latter two
  int status = 0;        // 0 without an answer
  // The events of a refusal, while they run and afterwards; none unless they tell the player of it.
  std::optional<Task<>> explanation{};
};

// Whether the player sees something of these events: a message, a window or another scene.
bool TellsThePlayer(const Json& events);

// The only road to the game server's HTTP API. Its answers carry lists of events.
//
// What was sent goes on when whoever awaits it is gone; the token, or CancelPendingRequests, gives it up.
class EventQueueHttpClient : public Scoped, public IDisposable {
 public:
  EventQueueHttpClient(EventQueueRunner& eventRunner, SystemStatus& systemStatus, IWebClient& web,
                       IAnalytics* analytics)
      : _eventRunner(eventRunner), _systemStatus(systemStatus), _web(web), _analytics(analytics) {}

  // Ends when the answer's events have run; the callbacks tell of each step. True when the server has done
  // what was asked. Errors and refusals don't make it fail: they give false, a refusal while its events still
  // run.
  Task<bool> RunFromServerAsync(RunFromServerRequest request, RunFromServerCallbacks callbacks = {},
                                CancelToken token = {});

  // For answers that are not events, but what was asked for. The events of a refusal are run. What is not
  // JSON fails with a JsonError. Without `handleErrorDefault`, what isn't busy is a call that the game makes
  // by itself: see Quietly.
  Task<ServerResponse> GetResponseAsync(RunFromServerRequest request, bool handleErrorDefault = true,
                                        CancelToken token = {});

  // The server's address, without a "/" at its end.
  const std::string& GetUrlBase() const { return _urlBase; }
  void SetUrlBase(std::string url);
  void SetApiVersion(int version);
  // For a server whose API lies elsewhere than at <address>/api/v<version>, until either is set again.
  void SetApiUrlBase(const std::string& url);
  void SetTimeoutSecondsDefault(int seconds) { _timeoutSeconds = seconds; }

  void CancelPendingRequests();
  void Dispose() override { _pendingRequests.Cancel(); }

  // A call that may have changed what the player has got no answer. HasLost tells of those that surely are of
  // money. ForgetLost is for who has asked the server what he has: from then on the same can be sent again.
  const Stream<Nothing>& Lost() const { return _someLost; }
  bool HasLost() const { return !_lost.empty(); }
  void ForgetLost() { _lost.clear(); }

  // What is to happen after an error that a request's sender doesn't handle, and after a refusal that says
  // nothing, of something that the player has asked for. With `isUnknown`, it has moved money, or it hasn't.
  using ErrorHandler = Handler<void(const WebResponse& result, bool isUnknown)>;
  void SetDefaultErrorHandler(ErrorHandler handler) { _handleError = std::move(handler); }
  // The same for who finds out by himself that nobody knows.
  void TellUnknown() const { _handleError({}, true).Forget(); }

 private:
  struct Answer : WebResponse {
    Booking booking{};  // of all that it tells
    bool isUnknown = false;
  };
  std::string ApiOf(int version) const;
  Task<Answer> SendAsync(RunFromServerRequest request, CancelToken token,
                         RunFromServerCallbacks callbacks = {});
  void Report(const RunFromServerRequest& request, const std::string& url, const WebResponse& result) const;
  Json WithoutOldWords(const Json& events, const EventHandleMethodMap* special = nullptr);

  EventQueueRunner& _eventRunner;
  SystemStatus& _systemStatus;
  IWebClient& _web;
  IAnalytics* _analytics;
  CancelSource _pendingRequests;
  std::vector<std::string> _lost;  // what was sent
  std::set<std::string> _said;     // events with words
  Signal _someLost;
  ErrorHandler _handleError;
  std::string _urlBase, _apiUrlBase;
  int _apiVersion = 0;
  int _timeoutSeconds = 90;
};

}  // namespace tidewheel::net
