#pragma once

#include <concepts>
#include <exception>
#include <optional>
#include <type_traits>

#include "engine/task/small.h"
#include "engine/task/wait.h"

namespace tidewheel {

enum class TaskStatus : uint8_t { Running, Done, Failed, Cancelled };

template <class T>
class Task;
template <class T>
class TaskPromise;

// The shared outcome of an operation, and who waits for it. Counted: by tasks and waits.
class TaskState {
 public:
  TaskState(const TaskState&) = delete;

  static void* operator new(size_t size) { return TakeSmall(size); }
  static void operator delete(void* memory, size_t size) { GiveSmall(memory, size); }

 protected:
  TaskState() = default;
  virtual ~TaskState() = default;
  virtual void Free() = 0;

  void Release() {
    if (--_references == 0) Free();
  }
  // Lets all who wait go on, in the order in which they came. The state may be gone when it returns.
  void End(TaskStatus status);
  // Marks the outcome as taken; throws it, unless the task is done.
  void Take() {
    _seen = true;
    if (_status != TaskStatus::Done) Throw();
  }
  // Inside of a catch block: keeps what was caught, and tells which outcome that is.
  TaskStatus Catch() noexcept;
  void LogUnseenFailure(const Scope& scope) const {
    if (_status == TaskStatus::Failed && !_seen) LogFailure(scope);
  }

  uint32_t _references = 0;
  TaskStatus _status = TaskStatus::Running;
  bool _seen = false;  // somebody took the outcome
  std::exception_ptr _failure;
  RunningTask* _operation = nullptr;  // the coroutine whose outcome this is, while it runs

 private:
  template <class>
  friend class Task;
  friend class TaskEnd;
  friend class RunningTask;

  [[noreturn]] void Throw() const;
  void LogFailure(const Scope& scope) const;
  bool IsShared() const { return _waits.First() != _waits.Last(); }

  List<Wait> _waits;
};

template <class T>
class TaskResult : public TaskState {
 protected:
  template <class>
  friend class Task;
  template <class>
  friend class TaskWait;
  std::optional<T> _value;
};
template <>
class TaskResult<void> : public TaskState {
  template <class>
  friend class TaskWait;
};

// Until a task has ended, however it ends. Its outcome is left to others.
class TaskEnd : public Wait {
 public:
  template <class T>
  explicit TaskEnd(Task<T> task, const CancelToken& token = {}) {
    _awaited = std::exchange(task._state, nullptr);
    SetToken(token);
  }
  ~TaskEnd() {
    if (_awaited) _awaited->Release();
  }

  bool await_ready() const { return !_awaited || _awaited->_status != TaskStatus::Running; }
  template <class Promise>
  bool await_suspend(std::coroutine_handle<Promise> coroutine) {
    if (!Suspend(coroutine)) return false;
    _awaited->_waits.Add(*this);
    return true;
  }
  void await_resume() const { Finish(); }
};

// Until a task has ended; gives its value, or throws what ended it.
template <class T>
class TaskWait : public TaskEnd {
 public:
  using TaskEnd::TaskEnd;

  T await_resume() const {
    Finish();
    if (!_awaited) throw Cancelled();
    auto& task = static_cast<TaskResult<T>&>(*_awaited);
    task.Take();
    if constexpr (!std::is_void_v<T>) {
      if constexpr (std::copy_constructible<T>) {
        if (task._references > 1) return *task._value;  // somebody else may ask for it too
      }
      return std::move(*task._value);
    }
  }
};

// An operation under way, or its outcome: a value, a failure or a cancellation.
//
// A coroutine runs at once, up to its first real wait. It belongs to the scope of the object whose member it
// is; a free function or lambda to the scope that was current when it was called. It goes on when nobody
// keeps its task. Several may await it, also after its end: each gets the value. A free coroutine takes
// objects as Ref, never by reference: a first parameter by reference looks like its object.
template <class T = void>
class [[nodiscard("await it, or say Forget()")]] Task {
 public:
  using promise_type = TaskPromise<T>;

  Task() = default;
  explicit Task(TaskResult<T>& state) : _state(&state) { ++state._references; }
  Task(const Task& other) : _state(other._state) {
    if (_state) ++_state->_references;
  }
  Task(Task&& other) noexcept : _state(std::exchange(other._state, nullptr)) {}
  Task& operator=(Task other) noexcept {
    std::swap(_state, other._state);
    return *this;
  }
  ~Task() {
    if (_state) _state->Release();
  }

  // A task that was never set counts as cancelled.
  TaskStatus Status() const { return _state ? _state->_status : TaskStatus::Cancelled; }
  bool IsRunning() const { return Status() == TaskStatus::Running; }
  // What came out of it; only for a task that is done, or has failed.
  const auto& Value() const { return *_state->_value; }
  const std::exception_ptr& Failure() const {
    _state->_seen = true;
    return _state->_failure;
  }

  // Nobody will await it: a failure is logged, a cancellation is silent.
  void Forget() const {}

  // Gives the operation up: its waits end as cancelled, the innermost one first, those that it begins later
  // too. Of what it awaits in other scopes, or together with others, only the wait ends.
  void Cancel() const {
    if (IsRunning() && _state->_operation) _state->_operation->Cancel();
  }

  TaskWait<T> operator co_await() const& { return TaskWait<T>(*this); }
  TaskWait<T> operator co_await() && { return TaskWait<T>(std::move(*this)); }

  // co_await task.With(token): the wait is cancelled when the token is; the operation goes on.
  TaskWait<T> With(const CancelToken& token) const& { return TaskWait<T>(*this, token); }
  TaskWait<T> With(const CancelToken& token) && { return TaskWait<T>(std::move(*this), token); }

  // co_await task.WhenEnded(): goes on after any outcome, and takes none: a failure that nobody else takes is
  // logged.
  TaskEnd WhenEnded() const { return TaskEnd(*this); }

 private:
  friend class TaskEnd;
  TaskResult<T>* _state = nullptr;
};

template <class T>
inline constexpr bool isTask = false;
template <class T>
inline constexpr bool isTask<Task<T>> = true;

template <class T>
class TaskPromiseBase : public TaskResult<T>, public RunningTask {
 public:
  explicit TaskPromiseBase(Scope& scope) : RunningTask(scope) {
    this->_operation = this;
    Enter();
  }

  std::suspend_never initial_suspend() const { return {}; }
  auto final_suspend() noexcept {
    struct Last {
      bool await_ready() const noexcept { return false; }
      [[gnu::noinline]] void await_suspend(std::coroutine_handle<TaskPromise<T>> coroutine) const noexcept {
        coroutine.promise().Ended();
      }
      void await_resume() const noexcept {}
    };
    return Last{};
  }
  void unhandled_exception() { _outcome = this->Catch(); }

 private:
  void Ended() {
    Leave();
    if (this->_references > 0) return this->End(_outcome);
    this->_status = _outcome;
    Free();
  }
  void Free() override {
    if (this->_status == TaskStatus::Running) return;  // it goes on when nobody keeps its task
    this->LogUnseenFailure(GetScope());
    Coroutine().destroy();
  }
  void Continue() override { Coroutine().resume(); }
  auto Coroutine() {
    return std::coroutine_handle<TaskPromise<T>>::from_promise(static_cast<TaskPromise<T>&>(*this));
  }

  TaskStatus _outcome = TaskStatus::Done;
};

template <class T>
class TaskPromise : public TaskPromiseBase<T> {
 public:
  TaskPromise() : TaskPromiseBase<T>(Scope::Current()) {}
  template <std::derived_from<Scoped> Self, class... Args>
  explicit TaskPromise(Self& self, Args&...) : TaskPromiseBase<T>(self.GetScope()) {}

  Task<T> get_return_object() { return Task<T>(*this); }
  template <class U = T>
  void return_value(U&& value) {
    this->_value.emplace(std::forward<U>(value));
  }
};

template <>
class TaskPromise<void> : public TaskPromiseBase<void> {
 public:
  TaskPromise() : TaskPromiseBase<void>(Scope::Current()) {}
  template <std::derived_from<Scoped> Self, class... Args>
  explicit TaskPromise(Self& self, Args&...) : TaskPromiseBase<void>(self.GetScope()) {}

  Task<void> get_return_object() { return Task<void>(*this); }
  void return_void() {}
};

// A task whose outcome somebody else gives. The first outcome counts, later ones are ignored. Copies share
// it.
template <class T = void>
class Completion {
 public:
  Completion() : _state(new State), _task(*_state) {}

  template <class... Value>
  bool Set(Value&&... value) const {
    if (IsSet()) return false;
    _state->Emplace(std::forward<Value>(value)...);
    _state->End(TaskStatus::Done);
    return true;
  }
  bool Fail(std::exception_ptr failure) const {
    if (IsSet()) return false;
    _state->Fail(std::move(failure));
    return true;
  }
  bool Cancel() const {
    if (IsSet()) return false;
    _state->End(TaskStatus::Cancelled);
    return true;
  }

  bool IsSet() const { return !_task.IsRunning(); }
  Task<T> GetTask() const { return _task; }

 private:
  struct State final : TaskResult<T> {
    using TaskResult<T>::End;
    using TaskResult<T>::_operation;
    template <class... Value>
    void Emplace(Value&&... value) {
      if constexpr (!std::is_void_v<T>) this->_value.emplace(std::forward<Value>(value)...);
    }
    void Fail(std::exception_ptr failure) {
      scope.emplace();
      TaskStatus status = TaskStatus::Failed;
      try {
        std::rethrow_exception(std::move(failure));
      } catch (...) {
        status = this->Catch();
      }
      this->End(status);
    }
    void Free() override {
      if (scope) this->LogUnseenFailure(**scope);
      delete this;
    }
    std::optional<ScopeRef> scope;  // whose code gave the failure
  };
  template <class>
  friend class SequencePromise;
  // Of an operation that is given up with the wait for it.
  explicit Completion(RunningTask& operation) : Completion() { _state->_operation = &operation; }

  State* _state;
  Task<T> _task;
};

}  // namespace tidewheel
