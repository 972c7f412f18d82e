#pragma once

#include <coroutine>
#include <memory>

#include "engine/task/cancel.h"
#include "engine/task/scope.h"

namespace tidewheel {

struct TaskState;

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

  // Stops the coroutine here; false when it may not wait any more and has to go on at once. Nothing may fail
  // between this and the end of await_suspend.
  template <class Promise>
  bool Suspend(std::coroutine_handle<Promise> coroutine) {
    return Suspend(static_cast<RunningTask&>(coroutine.promise()));
  }
  // For await_resume: throws Cancelled when the wait was given up.
  void Finish() const {
    if (_cancelled) throw Cancelled();
  }
  void SetToken(const CancelToken& token) {
    if (!token.IsEmpty()) Watch(token);
  }

  TaskState* _awaited = nullptr;  // the task that is waited for, where it is one

 private:
  friend class RunningTask;
  bool Suspend(RunningTask& task);
  void End(bool cancelled);
  void Watch(const CancelToken& token);

  RunningTask* _task = nullptr;
  std::unique_ptr<CancelCallback> _onToken;
  bool _cancelled = false;
};

// The part of a coroutine that knows its scope and where it waits.
class RunningTask : public Link {
 public:
  Scope& GetScope() const { return *_scope; }
  // How many wait now, in the whole game.
  static int WaitingCount() { return _waitingCount; }

  // Gives the operation up: the wait that it is in ends as cancelled, and so does each that it begins later.
  // What it awaits in the same scope, and nobody else does, is given up first.
  void Cancel();

 protected:
  explicit RunningTask(Scope& scope) : _scope(scope) {}
  ~RunningTask() = default;

  // Each run of the coroutine makes its scope the current one, up to the next wait.
  void Enter() { _before = std::exchange(Scope::_current, &*_scope); }
  void Leave() { Scope::_current = _before; }

 private:
  friend class Scope;
  friend class Wait;
  virtual void Continue() = 0;

  RunningTask* Awaited() const;
  void CancelInnermostWait();

  static inline int _waitingCount = 0;

  ScopeRef _scope;
  Scope* _before = nullptr;
  Wait* _wait = nullptr;
  bool _cancelled = false;
};

}  // namespace tidewheel
