#pragma once

#include <coroutine>
#include <memory>

#include "engine/task/cancel.h"
#include "engine/task/scope.h"

namespace tidewheel {

class TaskState;

// The place where one coroutine waits; base of everything that can be awaited. It lives in the coroutine's
// frame. What is waited for keeps it in a list and ends it by Resume; one that is kept elsewhere leaves in
// its destructor.
class Wait : public Link {
 public:
  // The coroutine goes on, inside this call. The wait may be gone when it returns.
  void Resume() { End(false); }
  // The wait is given up: the coroutine gets Cancelled.
  void Cancel() { End(true); }

 protected:
  Wait() = default;
  ~Wait() = default;

  // Stops the coroutine here; false when it may not wait any more and has to go on at once.
  template <class Promise>
  bool Suspend(std::coroutine_handle<Promise> coroutine) {
    return Suspend(static_cast<RunningTask&>(coroutine.promise()));
  }
  // For await_resume: throws Cancelled when the wait was given up.
  void Finish() const {
    if (_cancelled) throw Cancelled();
  }
  void SetToken(const CancelToken& token);

  TaskState* _awaited = nullptr;  // the task that is waited for, where it is one

 private:
  friend class RunningTask;
  bool Suspend(RunningTask& task);
  void End(bool cancelled);

  RunningTask* _task = nullptr;
  std::unique_ptr<CancelCallback> _onToken;
  bool _cancelled = false;
};

// The part of a coroutine that knows its scope and where it waits.
class RunningTask : public Link {
 public:
  Scope& GetScope() const { return *_scope; }
  bool IsWaiting() const { return _wait; }

  // The task that this one waits for in the end, within its scope: itself, when it waits for something else.
  // One that others await too is passed by unless `shared`.
  RunningTask& Innermost(bool shared);
  void CancelWait() {
    if (_wait) _wait->Cancel();
  }

 protected:
  explicit RunningTask(Scope& scope) : _scope(scope) { Enter(); }
  virtual ~RunningTask() = default;

  // Each run of the coroutine makes its scope the current one, up to the next wait.
  void Enter() { _before = std::exchange(Scope::_current, &*_scope); }
  void Leave() { Scope::_current = _before; }

 private:
  friend class Wait;
  virtual void Continue() = 0;

  ScopeRef _scope;
  Scope* _before = nullptr;
  Wait* _wait = nullptr;
};

}  // namespace tidewheel
