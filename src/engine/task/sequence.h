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
// It belongs to a scope as a task does. Abandoned half-way, it cleans up.
template <class T>
class [[nodiscard]] Sequence {
 public:
  using promise_type = SequencePromise<T>;

  Sequence() = default;
  explicit Sequence(std::coroutine_handle<promise_type> coroutine) : _coroutine(coroutine) {}
  Sequence(Sequence&& other) noexcept : _coroutine(std::exchange(other._coroutine, nullptr)) {}
  Sequence& operator=(Sequence other) noexcept {
    std::swap(_coroutine, other._coroutine);
    return *this;
  }
  ~Sequence() {
    if (_coroutine) _coroutine.destroy();
  }

  // The next value, or none at the end. A failure of the operation comes out here.
  Task<std::optional<T>> Next() {
    if (!_coroutine || _coroutine.done()) return None();
    Completion<std::optional<T>> next;
    _coroutine.promise().Produce(next);
    return next.GetTask();
  }

 private:
  static Task<std::optional<T>> None() { co_return std::nullopt; }

  std::coroutine_handle<promise_type> _coroutine;
};

template <class T>
class SequencePromise final : public RunningTask {
 public:
  SequencePromise() : RunningTask(Scope::Current()) {}
  template <std::derived_from<Scoped> Self, class... Args>
  explicit SequencePromise(Self& self, Args&...) : RunningTask(self.GetScope()) {}

  auto get_return_object() { return Sequence<T>(Coroutine()); }
  auto initial_suspend() { return Pause{}; }
  auto final_suspend() noexcept { return Pause{}; }
  void return_void() {}
  void unhandled_exception() { _thrown = std::current_exception(); }
  template <class U>
  auto yield_value(U&& value) {
    _value.emplace(std::forward<U>(value));
    return Pause{};
  }

  void Produce(Completion<std::optional<T>> next) {
    _next = std::move(next);
    Enter();
    Continue();
  }

 private:
  // Rests until the next value is asked for.
  struct Pause {
    bool await_ready() const noexcept { return false; }
    [[gnu::noinline]] void await_suspend(std::coroutine_handle<SequencePromise> coroutine) const noexcept {
      SequencePromise& promise = coroutine.promise();
      promise.Leave();
      // Whoever gets the value may abandon the operation at once.
      auto next = std::exchange(promise._next, std::nullopt);
      if (!next) return;
      if (promise._thrown) {
        next->Fail(std::exchange(promise._thrown, nullptr));
      } else {
        next->Set(std::exchange(promise._value, std::nullopt));
      }
    }
    void await_resume() const noexcept {}
  };

  void Continue() override { Coroutine().resume(); }
  auto Coroutine() { return std::coroutine_handle<SequencePromise>::from_promise(*this); }

  std::optional<T> _value;
  std::optional<Completion<std::optional<T>>> _next;
  std::exception_ptr _thrown;
};

}  // namespace tidewheel
