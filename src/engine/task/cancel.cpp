/*
 * Links callbacks to a state that a source and its tokens share, and runs them on cancellation.
 * Whoever gets a callback owns it, while the state's list only refers to it.
 */
#include "engine/task/cancel.h"

#include "engine/task/guard.h"

namespace tidewheel {

std::unique_ptr<CancelCallback> CancelToken::OnCancel(std::function<void()> run) const {
  if (!_state) return nullptr;
  auto callback = std::make_unique<CancelCallback>(std::move(run));
  if (_state->cancelled) {
    callback->_run();
  } else {
    _state->callbacks.Add(*callback);
  }
  return callback;
}

CancelSource::CancelSource() { _token._state = std::make_shared<CancelToken::State>(); }

CancelSource::CancelSource(std::initializer_list<CancelToken> linked) : CancelSource() {
  for (const CancelToken& token : linked) {
    std::weak_ptr state = _token._state;
    auto callback = token.OnCancel([state] {
      if (auto own = state.lock()) Cancel(std::move(own));
    });
    // Kept because the link lasts only as long as its callback. If the token was cancelled
    // already, this source now is too.
    if (callback) _linked.push_back(std::move(callback));
  }
}

// The source may go while its callbacks run.
void CancelSource::Cancel(std::shared_ptr<CancelToken::State> state) {
  if (state->cancelled) return;
  // Set before the loop, so that a nested Cancel returns and OnCancel runs new callbacks itself.
  state->cancelled = true;
  // Looks up the last one anew each time, as a callback may destroy others.
  while (CancelCallback* callback = state->callbacks.Last()) {
    callback->Unlink();
    auto run = std::move(callback->_run);  // the callback may be gone before it returns
    try {
      run();
    } catch (...) {
      LogFailure("CancelSource", "a callback");
    }
  }
}

}  // namespace tidewheel
