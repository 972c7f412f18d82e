#pragma once

#include "engine/task/task.h"

namespace tidewheel {

template <class T>
class SequencePromise;

// An operation that yields values one by one; each is made only when the next is asked for, and making it may
// wait:
//
//   while (auto step = co_await steps.Next()) { … }
//
// It belongs to a scope as a task does. Abandoned half-way, it ends at the co_yield or wait where it is, as
// cancelled, and so cleans up.
template <class T>
class [[nodiscard]] Sequence {
 public:
  using promise_type = SequencePromise<T>;

  Sequence() = default;
  explicit Sequence(promise_type& operation) : _operation(&operation) {}
  Sequence(Sequence&& other) noexcept : _operation(std::exchange(other._operation, nullptr)) {}
  Sequence& operator=(Sequence other) noexcept {
    std::swap(_operation, other._operation);
    return *this;
  }
  ~Sequence() {
    if (_operation) _operation->Abandon();
  }

  // The next value, or none at the end. A failure of the operation comes out here. Asked again while a value
  // is being made, it gives that one.
  Task<std::optional<T>> Next() {
    if (_operation) return _operation->Next();
    return []() -> Task<std::optional<T>> { co_return std::nullopt; }();
  }

 private:
  promise_type* _operation = nullptr;
};

template <class T>
class SequencePromise final : public RunningTask {
 public:
  SequencePromise() : RunningTask(Scope::Current()) {}
  template <std::derived_from<Scoped> Self, class... Args>
  explicit SequencePromise(Self& self, Args&...) : RunningTask(self.GetScope()) {}

  Sequence<T> get_return_object() { return Sequence<T>(*this); }
  std::suspend_always initial_suspend() const { return {}; }
  auto final_suspend() noexcept {
    struct Last {
      bool await_ready() const noexcept { return false; }
      [[gnu::noinline]] void await_suspend(std::coroutine_handle<SequencePromise> coroutine) const noexcept {
        coroutine.promise().Ended();
      }
      void await_resume() const noexcept {}
    };
    return Last{};
  }
  void return_void() {}
  void unhandled_exception() {
    if (_next.IsSet()) _next = {};
    _outcome = _next.State().Catch(GetScope());
  }
  template <class U = T>
  auto yield_value(U&& value) {
    return Yield(*this, std::forward<U>(value));
  }

  Task<std::optional<T>> Next() {
    if (_begun && !_yield) return _next.GetTask();  // it is being made, or was the end
    _next = {};
    _next.State().operation = this;  // given up with the wait for its value
    Task<std::optional<T>> task = _next.GetTask();
    if (_yield) {
      _yield->Resume();
    } else {
      _begun = true;
      Enter();
      Continue();
    }
    return task;
  }

  void Abandon() {
    if (!_begun || Coroutine().done()) return Coroutine().destroy();
    _abandoned = true;
    Cancel();
  }

 private:
  // Hands a value out and waits until the next one is asked for.
  class Yield : public Wait {
   public:
    template <class U>
    Yield(SequencePromise& sequence, U&& value) : _sequence(sequence), _value(std::forward<U>(value)) {}

    bool await_ready() const { return false; }
    // Whoever gets the value may ask for the next one, or abandon the operation, before this returns.
    [[gnu::noinline]] bool await_suspend(std::coroutine_handle<SequencePromise> coroutine) {
      if (!Suspend(coroutine)) return false;
      _sequence._yield = this;
      _sequence._next.Set(std::move(_value));
      return true;
    }
    void await_resume() const {
      _sequence._yield = nullptr;
      Finish();
    }

   private:
    SequencePromise& _sequence;
    T _value;
  };

  void Ended() {
    Leave();
    bool abandoned = _abandoned;  // otherwise the sequence may go with its last answer
    if (_outcome == TaskStatus::Done) {
      _next.Set(std::nullopt);
    } else {
      _next.End(_outcome);
    }
    if (abandoned) Coroutine().destroy();
  }
  void Continue() override { Coroutine().resume(); }
  auto Coroutine() { return std::coroutine_handle<SequencePromise>::from_promise(*this); }

  Completion<std::optional<T>> _next;
  Yield* _yield = nullptr;
  TaskStatus _outcome = TaskStatus::Done;
  bool _begun = false, _abandoned = false;
};

}  // namespace tidewheel
