#pragma once

#include <functional>
#include <initializer_list>
#include <memory>
#include <vector>

#include "engine/base/list.h"

namespace tidewheel {

// What a coroutine gets at its wait when that was cancelled. Not a std::exception, so that code which catches
// failures lets it pass.
struct Cancelled {};

// Runs once when its token is cancelled; not any more once it is gone.
class CancelCallback : public Link {
 public:
  explicit CancelCallback(std::function<void()> run) : _run(std::move(run)) {}

 private:
  friend class CancelSource;
  friend class CancelToken;
  std::function<void()> _run;
};

// Tells an operation that it is no longer wanted. An empty token is never cancelled.
class CancelToken {
 public:
  CancelToken() = default;

  bool IsEmpty() const { return !_state; }
  bool IsCancelled() const { return _state && _state->cancelled; }
  void ThrowIfCancelled() const {
    if (IsCancelled()) throw Cancelled();
  }
  // Runs the callback on cancellation, at once if that has been. None for an empty token.
  std::unique_ptr<CancelCallback> OnCancel(std::function<void()> run) const;

 private:
  friend class CancelSource;
  struct State {
    bool cancelled = false;
    List<CancelCallback> callbacks;
  };
  std::shared_ptr<State> _state;
};

// The other end of a token. Dropping it cancels nothing.
class CancelSource {
 public:
  CancelSource();
  // Also cancelled as soon as one of the given tokens is.
  explicit CancelSource(std::initializer_list<CancelToken> linked);

  // Callbacks run inside the call, the latest first.
  void Cancel() const { Cancel(_token._state); }
  const CancelToken& Token() const { return _token; }

 private:
  static void Cancel(std::shared_ptr<CancelToken::State> state);

  CancelToken _token;
  std::vector<std::unique_ptr<CancelCallback>> _linked;
};

}  // namespace tidewheel
