#pragma once

#include <concepts>
#include <exception>
#include <optional>
#include <type_traits>

#include "engine/task/wait.h"

namespace tidewheel {

enum class TaskStatus : uint8_t { Running, Done, Failed, Cancelled };

template <class T>
class Task;
template <class T>
class TaskWait;

// The shared outcome of an operation, and who waits for it. Counted: by tasks, waits, and the running
// coroutine.
class TaskState {
 public:
  TaskState(const TaskState&) = delete;

 protected:
  TaskState() = default;
  virtual ~TaskState() = default;
  virtual void Free() = 0;

  void Release() {
    if (--_references == 0) Free();
  }
  // Lets all who wait go on, in the order in which they came.
  void End(TaskStatus status);
  void Fail(std::exception_ptr failure);  // what was thrown: a failure or a cancellation
  void LogUnseenFailure(const Scope& scope) const;

  uint32_t _references = 0;

 private:
  template <class>
  friend class Task;
  template <class>
  friend class TaskWait;
  friend class RunningTask;

  TaskStatus _status = TaskStatus::Running;
  bool _seen = false;  // somebody took the outcome
  std::exception_ptr _failure;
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
class TaskResult<void> : public TaskState {};

template <class T>
class TaskWait : public Wait {
 public:
  // With `mayMove`, nobody else will ask for the value by the handle that is awaited.
  TaskWait(TaskResult<T>& task, bool mayMove, const CancelToken& token = {})
      : _task(task), _mayMove(mayMove) {
    ++task._references;
    _awaited = &task;
    SetToken(token);
  }
  ~TaskWait() { _task.Release(); }

  bool await_ready() const { return _task._status != TaskStatus::Running; }
  template <class Promise>
  bool await_suspend(std::coroutine_handle<Promise> coroutine) {
    if (!Suspend(coroutine)) return false;
    _task._waits.Add(*this);
    return true;
  }
  T await_resume() {
    Finish();
    _task._seen = true;
    if (_task._status == TaskStatus::Cancelled) throw Cancelled();
    if (_task._status == TaskStatus::Failed) std::rethrow_exception(_task._failure);
    if constexpr (!std::is_void_v<T>) {
      if constexpr (std::copy_constructible<T>) {
        if (!_mayMove || _task._references > 2) return *_task._value;
      }
      return std::move(*_task._value);
    }
  }

 private:
  TaskResult<T>& _task;
  bool _mayMove;
};

template <class T>
class TaskPromise;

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

  // Ends the wait that the operation is in as cancelled, the innermost one first. Of what it awaits in other
  // scopes, or together with others, only the wait ends.
  void Cancel() const {
    if (!IsRunning()) return;
    if (auto* task = dynamic_cast<RunningTask*>(_state)) task->Innermost(false).CancelWait();
  }

  TaskWait<T> operator co_await() const& { return {Checked(), false}; }
  TaskWait<T> operator co_await() && { return {Checked(), true}; }

  // co_await task.With(token): the wait is cancelled when the token is; the operation goes on.
  auto With(CancelToken token) const {
    struct Waitable {
      Task task;
      CancelToken token;
      TaskWait<T> operator co_await() const { return {task.Checked(), false, token}; }
    };
    return Waitable{*this, std::move(token)};
  }

 private:
  TaskResult<T>& Checked() const {
    if (!_state) throw Cancelled();
    return *_state;
  }

  TaskResult<T>* _state = nullptr;
};

// Memory for coroutine frames and other small things of the main thread that come and go all the time.
void* TakeSmall(size_t size);
void GiveSmall(void* memory, size_t size);

template <class T>
class TaskPromiseBase : public TaskResult<T>, public RunningTask {
 public:
  TaskPromiseBase() : RunningTask(Scope::Current()) { this->_references = 1; }
  explicit TaskPromiseBase(Scope& scope) : RunningTask(scope) { this->_references = 1; }

  static void* operator new(size_t size) { return TakeSmall(size); }
  static void operator delete(void* memory, size_t size) { GiveSmall(memory, size); }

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
  void unhandled_exception() { _thrown = std::current_exception(); }

 private:
  void Ended() {
    Leave();
    if (_thrown) {
      this->Fail(std::exchange(_thrown, nullptr));
    } else {
      this->End(TaskStatus::Done);
    }
    this->Release();
  }
  void Free() override {
    this->LogUnseenFailure(GetScope());
    Coroutine().destroy();
  }
  void Continue() override { Coroutine().resume(); }
  auto Coroutine() {
    return std::coroutine_handle<TaskPromise<T>>::from_promise(static_cast<TaskPromise<T>&>(*this));
  }

  std::exception_ptr _thrown;
};

template <class T>
class TaskPromise : public TaskPromiseBase<T> {
 public:
  TaskPromise() = default;
  template <std::derived_from<Scoped> Self, class... Args>
  explicit TaskPromise(Self& self, Args&...) : TaskPromiseBase<T>(self.GetScope()) {}

  Task<T> get_return_object() { return Task<T>(*this); }
  template <class U>
  void return_value(U&& value) {
    this->_value.emplace(std::forward<U>(value));
  }
};

template <>
class TaskPromise<void> : public TaskPromiseBase<void> {
 public:
  TaskPromise() = default;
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
    if (!_task.IsRunning()) return false;
    Completion keep = *this;
    _state->Emplace(std::forward<Value>(value)...);
    _state->End(TaskStatus::Done);
    return true;
  }
  bool Fail(std::exception_ptr failure) const {
    if (!_task.IsRunning()) return false;
    Completion keep = *this;
    _state->Fail(std::move(failure));
    return true;
  }
  bool Cancel() const { return Fail(std::make_exception_ptr(Cancelled())); }

  bool IsSet() const { return !_task.IsRunning(); }
  Task<T> GetTask() const { return _task; }

 private:
  struct State : TaskResult<T> {
    using TaskResult<T>::End;
    using TaskResult<T>::Fail;
    template <class... Value>
    void Emplace(Value&&... value) {
      if constexpr (!std::is_void_v<T>) this->_value.emplace(std::forward<Value>(value)...);
    }
    void Free() override { delete this; }
  };
  State* _state;
  Task<T> _task;
};

}  // namespace tidewheel
