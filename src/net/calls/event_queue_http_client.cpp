/*
 * Sends the game's calls, repeats those that may be, and turns the answers into events to run or
 * content to return. Both public ways of asking go through SendAsync, which builds the request,
 * retries, reports and settles what became of a call whose answer was lost. They then sort the
 * result into error, refusal or success. Calls whose outcome stayed open and messages already
 * shown are remembered across requests.
 */
#include "net/calls/event_queue_http_client.h"

#include <algorithm>
#include <cctype>

#include "core/data/credentials.h"
#include "engine/base/log.h"
#include "engine/task/waits.h"

namespace tidewheel::net {
namespace {

// Repeats after the first try, so up to six sendings. Only the time spent on repeats counts
// towards the limit: if each takes 3 seconds, the second brings it to 6 and there is no third.
constexpr int mostRetries = 5;
constexpr double retryDelay = 0.5, longestRetries = 5;  // seconds; the latter without the delays

bool IsError(const WebResponse& result) { return result.failure != WebFailure::None || result.status >= 500; }

// Likely to be over soon, unlike a time-out.
bool NeedsRetry(const WebResponse& result) {
  if (result.failure != WebFailure::None) return result.failure != WebFailure::Timeout;
  return result.status >= 502 && result.status <= 504;
}

WebRequest Build(const RunFromServerRequest& request, const std::string& url) {
  WebRequest web;
  if (request.httpMethod == "GET") {
    web.url = request.parameters.empty() ? url : url + "?" + WriteFields(request.parameters);
  } else {
    // The server takes other verbs as forms that name them.
    WebFields fields = request.parameters;
    if (request.httpMethod != "POST") {
      // Drops a field of the same name from the caller, so that the verb is named once: a DELETE
      // goes out as a POST with _method=DELETE.
      std::erase_if(fields, [](const auto& field) { return field.first == "_method"; });
      fields.emplace_back("_method", request.httpMethod);
    }
    web = FormPost(url, fields);
  }
  web.timeout = request.timeoutSeconds;
  web.hasCookies = true;
  return web;
}

// The rest the game asks by itself, as a rule.
bool TellsOfRefusal(const RunFromServerRequest& request) {
  // An explicit choice in the request wins over this rule.
  return request.tellsOfRefusal.value_or(request.httpMethod != "GET" &&
                                         (request.isBusy || request.isSentOnce));
}

std::string Written(const WebFields& parameters) {
  std::string text;
  for (const auto& [name, value] : parameters) {
    if (!text.empty()) text += " , ";
    text += name + ":" + (core::IsCredential(name) ? "***" : core::WithoutCredentials(value));
  }
  return text;
}

// The answer's list of events; none where there is no such list.
Json ReadEvents(const std::string& text) {
  if (text.empty()) {
    LogError("EventQueueHttpClient", "null or empty responseText");
    return {};
  }
  try {
    Json events = Json::Parse(text)["events"];
    if (events.IsNone()) LogWarning("EventQueueHttpClient", "no events key");
    return events;
  } catch (const JsonError& error) {
    LogError("EventQueueHttpClient", "an answer that is not JSON: {}", error.what());
    return {};
  }
}

bool Brings(const Json& events, const std::string& type) {
  // Without a type nothing in particular is expected, so any answer will do.
  if (type.empty()) return true;
  for (const Json& event : events) {
    if (event["type"] == type) return true;
  }
  return false;
}

}  // namespace

bool TellsThePlayer(const Json& events) {
  if (!events.IsArray()) return false;
  for (Json event : events) {
    if (event["type"].Kind() != JsonKind::Text) break;  // the list ends here
    std::string type = event["type"].Text();
    if (type.starts_with("render_") || type.starts_with("force_") || type == "error" ||
        type == "load_scene" || type == "channel_unavailable" ||
        type == "need_sync")  // the game then shows how things stand
      return true;
  }
  return false;
}

std::string EventQueueHttpClient::ApiOf(int version) const {
  return fmt::format("{}/api/v{}", _urlBase, version);
}

void EventQueueHttpClient::SetUrlBase(std::string url) {
  _urlBase = std::move(url);
  SetApiUrlBase(ApiOf(_apiVersion));
}

void EventQueueHttpClient::SetApiVersion(int version) {
  _apiVersion = version;
  _apiUrlBase = ApiOf(version);
}

void EventQueueHttpClient::SetApiUrlBase(const std::string& url) {
  _apiUrlBase = url;
  LogInfo("EventQueueHttpClient", "<color=yellow> apiUrlBase: {}/ </color>", url);
}

// A fresh source takes its place before the old one is cancelled, so later requests can still be
// sent. Dispose leaves the cancelled one in place.
void EventQueueHttpClient::CancelPendingRequests() { std::exchange(_pendingRequests, {}).Cancel(); }

Task<bool> EventQueueHttpClient::RunFromServerAsync(RunFromServerRequest request,
                                                    RunFromServerCallbacks callbacks, CancelToken token) {
  // Read now, because the request is moved away below.
  const bool tellsOfRefusal = TellsOfRefusal(request) && !callbacks.HandlesRefusal(),
             saysOnce = callbacks.SaysOnce() && !request.isBusy;
  const std::string brings = request.brings;
  Answer result = co_await SendAsync(std::move(request), std::move(token), callbacks);
  if (IsError(result)) {
    // The general handler steps in only when the caller's own doesn't; Error is called either way.
    if (!callbacks.HandleError()) _handleError(result, result.isUnknown).Forget();
    callbacks.Error();
    co_return false;
  }
  const Json answer = ReadEvents(result.body);
  const auto special = callbacks.EventMap();
  // Only what is run is filtered. The whole answer is still judged below, so a message that was
  // left out as already said counts as having told the player.
  const Json events = saysOnce ? WithoutOldWords(answer, special.get()) : answer;
  // An answer without the expected event counts as a failure even at status 200. Its events run
  // unawaited, so Failed may come before they end.
  if (result.status >= 400 || !Brings(answer, brings)) {
    _eventRunner.RunAsync(events, special, result.booking).Forget();
    if (tellsOfRefusal && !TellsThePlayer(answer)) _handleError(result, false).Forget();
    callbacks.Failed();
    co_return false;
  }
  // Comes before the events run, and SucceededEventsCompleted after them.
  result.booking.Do([&] { callbacks.Succeeded(); });
  co_await _eventRunner.RunAsync(events, special, result.booking);
  callbacks.SucceededEventsCompleted();
  co_return true;
}

Task<ServerResponse> EventQueueHttpClient::GetResponseAsync(RunFromServerRequest request,
                                                            bool handleErrorDefault, CancelToken token) {
  const bool isText = request.isAnswerText, tellsOfRefusal = TellsOfRefusal(request) && handleErrorDefault,
             isAsked = request.isBusy || request.tellsOfRefusal == true,
             saysOnce = !handleErrorDefault && !isAsked;
  Answer result = co_await SendAsync(std::move(request), std::move(token));
  if (IsError(result)) {
    if (handleErrorDefault) _handleError(result, result.isUnknown).Forget();
    co_return {.isError = true, .status = result.status};
  }
  if (result.status >= 400) {
    Json events = ReadEvents(result.body);
    Task<> running =
        _eventRunner.RunAsync(saysOnce ? WithoutOldWords(events) : events, nullptr, result.booking);
    // Judged by the unfiltered events, so that the caller gets an explanation even if its words
    // were shown before.
    const bool isTold = TellsThePlayer(events);
    if (tellsOfRefusal && !isTold) _handleError(result, false).Forget();
    co_return {.status = result.status, .explanation = isTold ? std::optional(running) : std::nullopt};
  }
  if (isText) co_return {.content = result.body, .status = result.status};
  co_return {.content = result.body.empty() ? Json() : Json::Parse(result.body), .status = result.status};
}

// All else that comes with them counts each time.
Json EventQueueHttpClient::WithoutOldWords(const Json& events, const EventHandleMethodMap* special) {
  if (!events.IsArray()) return events;
  Json left = Json::Array();
  for (const Json& event : events) {
    const std::string type = event["type"].Text();
    const bool isWords = type == "error" || type == "render_error" || type == "render_dialog";
    const bool isOwn = special && special->IsRegistered(type);  // its sender does something else with them
    // The order matters: only words without a special handler are remembered, by their whole text.
    // The same error with another message is therefore new, while an exact repeat is dropped for
    // as long as the client lives.
    if (!isWords || isOwn || _said.insert(event.Write()).second) left.Append(event);
  }
  return left;
}

Task<EventQueueHttpClient::Answer> EventQueueHttpClient::SendAsync(RunFromServerRequest request,
                                                                   CancelToken token,
                                                                   RunFromServerCallbacks callbacks) {
  // Verbs are compared in capitals from here on, in Build too.
  for (char& c : request.httpMethod) c = static_cast<char>(std::toupper(c));
  if (request.timeoutSeconds <= 0) request.timeoutSeconds = _timeoutSeconds;
  std::string url = request.overrideApiVersion ? ApiOf(*request.overrideApiVersion) : _apiUrlBase;
  url += "/" + request.api;
  WebRequest web = Build(request, url);
  const bool isOfMoney = request.isSentOnce && request.movesMoney;
  const std::string call = web.url + web.body;
  // The same address and body are still open from an earlier call, so sending them again could
  // move the money twice. The caller gets an unknown outcome, and nothing is sent, until
  // ForgetLost.
  if (isOfMoney && std::ranges::count(_lost, call) > 0) {
    co_return {{.failure = WebFailure::Network, .error = "the last one is still open"}, {}, true};
  }
  if (IsLogInfoOn()) {
    LogInfo("EventQueueHttpClient", "<color=yellow> {}   {} </color>\n {}", request.httpMethod, url,
            Written(request.parameters));
  }

  // Either token gives the call up, also during the pauses between repeats.
  CancelSource cancel({_pendingRequests.Token(), token});
  // Held to the end of this coroutine, so the busy state spans the repeats and the finding out.
  Subscription busy = request.isBusy ? _systemStatus.EnterBusy() : Subscription();
  const Booking booking = Booking::OfCall();
  booking.Send();
  Answer result{co_await _web.SendAsync(web, cancel.Token())};
  // Once true, it stays so: after a 502 and then a repeat refused with 409, the first sending may
  // still have been carried out, and the refusal may only be its consequence.
  bool mayHaveCounted = IsError(result) && !result.isUnsent;  // one of those without an answer
  double retryTime = 0;
  for (int retry = 1; retry <= mostRetries && retryTime < longestRetries; ++retry) {
    // What is to be sent once is never repeated, however brief the trouble.
    if (request.isSentOnce || !NeedsRetry(result)) break;
    co_await Seconds(retryDelay).With(cancel.Token());
    LogInfo("EventQueueHttpClient", "NetworkError retry {} retryTime {}...", retry, retryTime);
    double begun = Time::Real();
    result = {co_await _web.SendAsync(web, cancel.Token())};
    mayHaveCounted |= IsError(result) && !result.isUnsent;
    retryTime += Time::Real() - begun;
  }
  // Before the result may be replaced below, so that the log shows what the network really gave.
  Report(request, url, result);
  booking.End();
  const bool findsOut = request.movesMoney && callbacks.FindsOut();
  // A repeat that brings nothing doesn't make up for the events of the first answer.
  const bool isDone = !IsError(result) && result.status < 400 &&
                      !(findsOut && mayHaveCounted && ReadEvents(result.body).Size() == 0);
  // A GET asks for no change, so nothing has to be found out after it.
  if (!isDone && request.httpMethod != "GET" && mayHaveCounted) {
    // True means that the server did it, false that it didn't, and no value that nobody knows. On
    // false the result stays as it came.
    const std::optional<bool> found =
        co_await booking.Do([&] { return callbacks.FindOutAsync(!IsError(result)); });
    if (!found) {
      // A refusal that speaks to the player is kept, unless the caller has its own way of finding
      // out. Any other answer to a repeat says too little about the first sending and becomes a
      // network failure.
      const bool isExplained = !IsError(result) && !findsOut && TellsThePlayer(ReadEvents(result.body));
      if (!IsError(result) && !isExplained)
        result = {{.failure = WebFailure::Network, .error = "only a repeat was answered"}};
      result.isUnknown = isOfMoney || findsOut;
      booking.Lose();
    } else if (*found) {
      // Stands in for the lost answer: the call was carried out, but its events never arrived.
      result = {{.status = 200, .body = R"({"events":[]})"}};
    }
    // An empty optional also differs from false, so this holds for "done" and for "unknown". Even
    // when the call is known to be done, what its answer would have told is lost.
    if (found != false) {
      if (isOfMoney || findsOut) _lost.push_back(call);  // others aren't looked up
      _someLost.Send();
    }
  }
  result.booking = booking;
  co_return result;
}

// Sees only the last result, so a failure that a repeat made good isn't reported.
void EventQueueHttpClient::Report(const RunFromServerRequest& request, const std::string& url,
                                  const WebResponse& result) const {
  auto report = [&](const std::string& name, const Json& data = {}) {
    if (_analytics) _analytics->CustomEvent(name, data);
  };
  std::string api = request.api;  // the same for all ids
  // "shop/42/buy" becomes "shop//buy", which gathers all ids under one event name.
  std::erase_if(api, [](unsigned char c) { return std::isdigit(c); });
  Json data = Json::Object({{url, 0}});

  if (result.failure == WebFailure::Timeout) {
    LogError("EventQueueHttpClient", " {}   {}   NetworkError   Request timeout", request.httpMethod, url);
    report(fmt::format("{}_TimeOut_{}", api, request.timeoutSeconds), data);
  } else if (result.failure != WebFailure::None) {
    // Other network failures are logged, but not sent to the analytics.
    LogError("EventQueueHttpClient", " {}   {}   NetworkError   {}", request.httpMethod, url, result.error);
  } else if (result.status >= 500) {
    LogError("EventQueueHttpClient", " {}   {}   HttpError   {}", request.httpMethod, url, result.status);
    report(fmt::format("{}_{}", api, result.status), data);
    // A second event by status alone, to count across all calls.
    report(std::to_string(result.status));
  } else if (IsLogInfoOn()) {
    LogInfo("EventQueueHttpClient", "<color=yellow> {}   {}   Result:</color>  {}\n {}", request.httpMethod,
            url, result.status, core::WithoutCredentials(result.body));
  }
}

}  // namespace tidewheel::net
