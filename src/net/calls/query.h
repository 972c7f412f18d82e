#pragma once

#include "engine/task/loop.h"
#include "engine/task/task.h"

namespace tidewheel::net {

// Something that the server is asked again and again, but not while its last answer is fresh. Its owner keeps
// what was answered:
//
//   co_await _query.WhenAsked([this] { return _httpClient.RunFromServerAsync(…); });
//   if (!_query.IsFresh()) … it has failed
class Query {
 public:
  // What those do who come while a request is in flight.
  enum class Latecomers { Wait, AskToo };

  Query(double freshSeconds, Latecomers latecomers) : _freshSeconds(freshSeconds), _latecomers(latecomers) {}

  bool IsFresh() const { return Time::Real() < _freshUntil; }
  // From the sending of the latest request until it ends, however it does.
  bool IsInFlight() const { return _request.IsRunning(); }
  // The answer has come, asked for or not.
  void Answered() { _freshUntil = Time::Real() + _freshSeconds; }
  // Something has changed since.
  void Expire() { _freshUntil = 0; }

  // Goes on at once while the answer is fresh; else when the request has ended that `send` gives, or gave.
  template <class Send>
  TaskEnd WhenAsked(Send send) {
    if (IsFresh()) return Task<>().WhenEnded();
    if (!IsInFlight() || _latecomers == Latecomers::AskToo) _request = send();
    return _request.WhenEnded();
  }

 private:
  double _freshSeconds;
  Latecomers _latecomers;
  double _freshUntil = 0;
  Task<bool> _request;
};

}  // namespace tidewheel::net
