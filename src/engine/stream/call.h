#pragma once

#include <concepts>
#include <functional>
#include <tuple>

#include "engine/task/handler.h"

namespace tidewheel {

template <class T>
constexpr bool isTuple = false;
template <class... T>
constexpr bool isTuple<std::tuple<T...>> = true;

template <class T>
constexpr bool isTask = false;
template <class T>
constexpr bool isTask<Task<T>> = true;

// Hands a stream's value to a function: not at all, if it takes none; the parts of a tuple one by one.
template <class F, class T>
decltype(auto) Call(F& function, const T& value) {
  if constexpr (std::invocable<F&>) {
    return function();
  } else if constexpr (isTuple<T>) {
    return std::apply(function, value);
  } else {
    return std::invoke(function, value);
  }
}
template <class F, class T>
using CallResult = std::remove_cvref_t<decltype(Call(std::declval<F&>(), std::declval<const T&>()))>;

// A subscriber's function in the plain form, taking the value and returning nothing. If it is one that waits,
// it is started as a task, and what it needs is kept until that ends.
template <class T, class F>
auto Plain(F function) {
  if constexpr (isTask<CallResult<F, T>>) {
    Handler<void(T)> handler(
        [function = std::move(function)](const T& value) mutable { return Call(function, value); });
    return [handler = std::move(handler)](const T& value) { handler(value).Forget(); };
  } else {
    return [function = std::move(function)](const T& value) mutable { Call(function, value); };
  }
}

}  // namespace tidewheel
