#pragma once

#include <functional>
#include <memory>

#include "engine/task/task.h"

namespace tidewheel {

template <class Signature>
class Handler;

// A function that somebody hands over to be called later, and that may wait: it returns R or Task<R>.
//
// It runs in the scope of whoever handed it over: the given owner, or the scope current at its making. So its
// waits end with that owner, and once the owner is gone it is not run any more: the call is a cancelled task.
// The function and copies of its arguments live until its task ends.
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

  Task<R> operator()(Args... args) const {
    if (!_function) return {};
    return _function->Call(std::forward<Args>(args)...);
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
      return Run(this->shared_from_this(), std::forward<Args>(args)...);
    }
    static Task<R> Run(std::shared_ptr<Kept> self, std::decay_t<Args>... args) {
      using Result = std::invoke_result_t<F&, Args...>;
      if constexpr (std::same_as<Result, R>) {
        co_return self->function(static_cast<Args>(args)...);
      } else {
        co_return co_await self->function(static_cast<Args>(args)...);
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
