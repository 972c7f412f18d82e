#pragma once

#include <functional>
#include <memory>

#include "engine/task/task.h"

namespace tidewheel {

template <class Signature>
class Handler;

// What co_await takes: a task, a wait, a tween.
template <class T>
concept Awaitable =
    requires(T value) { value.await_ready(); } || requires(T value) { value.operator co_await(); };

// A function that somebody hands over to be called later, and that may wait: it returns R, or Task<R> or
// another awaitable.
//
// It runs in the scope of whoever handed it over: the given owner, or the scope current at its making. So its
// waits end with that owner, and once the owner is gone it is not run any more: the call is a cancelled task.
// While it waits, it keeps itself and copies of its arguments, whatever becomes of the caller's. An empty
// handler does nothing.
template <class R, class... Args>
class Handler<R(Args...)> {
 public:
  Handler() = default;
  Handler(std::nullptr_t) {}
  template <class F>
    requires(!std::same_as<std::remove_cvref_t<F>, Handler> && std::invocable<F&, Args...>)
  Handler(F&& function) : Handler(Scope::Current(), std::forward<F>(function)) {}
  template <class F>
  Handler(const Scoped& owner, F&& function) : Handler(owner.GetScope(), std::forward<F>(function)) {}

  explicit operator bool() const { return _function != nullptr; }
  // It will not run any more: it is none, or its owner is gone.
  bool IsOver() const { return !_function || _function->scope->HasEnded(); }
  // Copies of one handler are equal.
  friend bool operator==(const Handler&, const Handler&) = default;

  Task<R> operator()(Args... args) const {
    if (_function) return _function->Call(std::forward<Args>(args)...);
    if constexpr (std::is_void_v<R>) {
      Completion<> done;
      done.Set();
      return done.GetTask();
    }
    return {};
  }

 private:
  struct Function {
    explicit Function(Scope& scope) : scope(scope) {}
    virtual ~Function() = default;
    virtual Task<R> Call(Args... args) = 0;
    ScopeRef scope;
  };

  template <class F>
  struct Kept final : Function, std::enable_shared_from_this<Kept<F>> {
    template <class G>
    Kept(Scope& scope, G&& function) : Function(scope), function(std::forward<G>(function)) {}

    Task<R> Call(Args... args) override {
      if (this->scope->HasEnded()) return {};
      Scope::Enter enter(*this->scope);
      auto self = this->shared_from_this();  // the handler may go while it runs
      if constexpr (Awaitable<std::invoke_result_t<F&, Args...>>) {
        return Run(std::move(self), std::forward<Args>(args)...);
      } else {
        Completion<R> result;
        try {
          if constexpr (std::is_void_v<R>) {
            function(std::forward<Args>(args)...);
            result.Set();
          } else {
            result.Set(function(std::forward<Args>(args)...));
          }
        } catch (...) {
          result.Fail(std::current_exception());
        }
        return result.GetTask();
      }
    }
    static Task<R> Run(std::shared_ptr<Kept> self, std::decay_t<Args>... args) {
      if constexpr (std::is_void_v<R>) {
        co_await self->function(std::forward<Args>(args)...);
      } else {
        co_return co_await self->function(std::forward<Args>(args)...);
      }
    }
    F function;
  };

  template <class F>
  Handler(Scope& scope, F&& function)
      : _function(std::make_shared<Kept<std::decay_t<F>>>(scope, std::forward<F>(function))) {}

  std::shared_ptr<Function> _function;
};

}  // namespace tidewheel
