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
template <class T>
class Completion;

struct TaskFailure {
  std::exception_ptr thrown;
  std::string who;  // whose code it was, for the log
};

// What those who wait for an outcome share with whoever brings it about; each keeps a reference.
struct TaskState {
  TaskState() = default;
  TaskState(const TaskState&) = delete;
  virtual ~TaskState() {
    if (failure && !seen) LogFailure();
  }
  static void* operator new(size_t size) { return TakeSmall(size); }
  static void operator delete(void* memory, size_t size) { GiveSmall(memory, size); }

  void Release() {
    if (--references == 0) delete this;
  }
  // Takes over a reference, and lets all who wait go on, in the order in which they came.
  void End(TaskStatus outcome);
  // Keeps what was thrown, and tells which outcome that is. The first is for use inside of a catch block.
  TaskStatus Catch(const Scope& scope);
  TaskStatus Catch(const std::exception_ptr& thrown);
  // Marks the outcome as taken; throws it, unless the task is done.
  void Take() {
    seen = true;
    if (status != TaskStatus::Done) Throw();
  }
  bool IsShared() const { return waits.First() != waits.Last(); }

  uint32_t references = 0;
  TaskStatus status = TaskStatus::Running;
  bool seen = false;
  std::unique_ptr<TaskFailure> failure;
  RunningTask* operation = nullptr;  // the coroutine whose outcome this is, while it runs
  List<Wait> waits;

 private:
  [[noreturn]] void Throw() const;
  void LogFailure() const;
};

template <class T>
struct TaskResult : TaskState {
  template <class... Value>
  void Set(Value&&... from) {
    value.emplace(std::forward<Value>(from)...);
  }
  std::optional<T> value;
};
template <>
struct TaskResult<void> : TaskState {
  void Set() {}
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

  bool await_ready() const { return !_awaited || _awaited->status != TaskStatus::Running; }
  template <class Promise>
  bool await_suspend(std::coroutine_handle<Promise> coroutine) {
    if (!Suspend(coroutine)) return false;
    _awaited->waits.Add(*this);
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
    _awaited->Take();
    if constexpr (!std::is_void_v<T>) {
      T& value = *static_cast<TaskResult<T>&>(*_awaited).value;
      if constexpr (std::copy_constructible<T>) {
        if (_awaited->references > 1) return value;  // somebody else may ask for it too
      }
      return std::move(value);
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
  explicit Task(TaskResult<T>& state) : _state(&state) { ++state.references; }
  Task(const Task& other) : _state(other._state) {
    if (_state) ++_state->references;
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
  TaskStatus Status() const { return _state ? _state->status : TaskStatus::Cancelled; }
  bool IsRunning() const { return Status() == TaskStatus::Running; }
  // What came out of it; only for a task that is done, or has failed.
  const auto& Value() const { return *_state->value; }
  std::exception_ptr Failure() const {
    _state->seen = true;
    return _state->failure ? _state->failure->thrown : nullptr;
  }

  // Nobody will await it: a failure is logged, a cancellation is silent.
  void Forget() const {}

  // Gives the operation up: its waits end as cancelled, the innermost one first, those that it begins later
  // too. Of what it awaits in other scopes, or together with others, only the wait ends.
  void Cancel() const {
    if (IsRunning() && _state->operation) _state->operation->Cancel();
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
  friend class Completion<T>;
  TaskResult<T>* _state = nullptr;
};

template <class T>
class TaskPromiseBase : public RunningTask {
 public:
  explicit TaskPromiseBase(Scope& scope) : RunningTask(scope) {
    ++_result->references;
    _result->operation = this;
    Enter();
  }
  static void* operator new(size_t size) { return TakeSmall(size); }
  static void operator delete(void* memory, size_t size) { GiveSmall(memory, size); }

  Task<T> get_return_object() { return Task<T>(*_result); }
  std::suspend_never initial_suspend() const { return {}; }
  auto final_suspend() noexcept {
    struct Last {
      bool await_ready() const noexcept { return false; }
      [[gnu::noinline]] void await_suspend(std::coroutine_handle<TaskPromise<T>> coroutine) const noexcept {
        coroutine.promise().End(coroutine);
      }
      void await_resume() const noexcept {}
    };
    return Last{};
  }
  void unhandled_exception() { _outcome = _result->Catch(GetScope()); }

 protected:
  TaskResult<T>* _result = new TaskResult<T>;

 private:
  // The coroutine goes with its parameters before anybody goes on who awaits it.
  void End(std::coroutine_handle<> coroutine) {
    Leave();
    TaskResult<T>* result = _result;
    TaskStatus outcome = _outcome;
    result->operation = nullptr;
    coroutine.destroy();
    result->End(outcome);
  }
  void Continue() override {
    std::coroutine_handle<TaskPromise<T>>::from_promise(static_cast<TaskPromise<T>&>(*this)).resume();
  }

  TaskStatus _outcome = TaskStatus::Done;
};

template <class T>
class TaskPromise : public TaskPromiseBase<T> {
 public:
  TaskPromise() : TaskPromiseBase<T>(Scope::Current()) {}
  template <std::derived_from<Scoped> Self, class... Args>
  explicit TaskPromise(Self& self, Args&...) : TaskPromiseBase<T>(self.GetScope()) {}

  template <class U = T>
  void return_value(U&& value) {
    this->_result->Set(std::forward<U>(value));
  }
};

template <>
class TaskPromise<void> : public TaskPromiseBase<void> {
 public:
  TaskPromise() : TaskPromiseBase<void>(Scope::Current()) {}
  template <std::derived_from<Scoped> Self, class... Args>
  explicit TaskPromise(Self& self, Args&...) : TaskPromiseBase<void>(self.GetScope()) {}

  void return_void() {}
};

// A task whose outcome somebody else gives. The first outcome counts, later ones are ignored. Copies share
// it.
template <class T = void>
class Completion {
 public:
  Completion() : _task(*new TaskResult<T>) {}

  template <class... Value>
  bool Set(Value&&... value) const {
    if (IsSet()) return false;
    State().Set(std::forward<Value>(value)...);
    End(TaskStatus::Done);
    return true;
  }
  bool Fail(std::exception_ptr failure) const {
    if (IsSet()) return false;
    End(State().Catch(failure));
    return true;
  }
  bool Cancel() const {
    if (IsSet()) return false;
    End(TaskStatus::Cancelled);
    return true;
  }

  bool IsSet() const { return !_task.IsRunning(); }
  Task<T> GetTask() const { return _task; }

 private:
  template <class>
  friend class SequencePromise;
  TaskResult<T>& State() const { return *_task._state; }
  void End(TaskStatus outcome) const {
    ++State().references;
    State().End(outcome);
  }

  Task<T> _task;
};

}  // namespace tidewheel
