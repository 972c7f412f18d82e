#pragma once

#include <functional>

#include "engine/task/task.h"

namespace tidewheel {

// Runs work that doesn't throw on a worker thread, and ends when it has been done. It is destroyed on the
// main thread.
Task<> RunOnWorker(std::function<void()> work);

// Runs a function on a worker thread; what it returns or throws comes back on the main thread. It keeps all
// that it uses, since it goes on when whoever awaits it is gone. The virtual clock stands still meanwhile.
template <class F>
Task<std::invoke_result_t<F&>> OnWorker(F function) {
  using T = std::invoke_result_t<F&>;
  struct Work {
    F function;
    std::optional<std::conditional_t<std::is_void_v<T>, bool, T>> result;
    std::exception_ptr failure;
  };
  auto work = std::make_shared<Work>(Work{std::move(function), {}, {}});
  co_await RunOnWorker([work] {
    try {
      if constexpr (std::is_void_v<T>)
        work->function();
      else
        work->result.emplace(work->function());
    } catch (...) {
      work->failure = std::current_exception();
    }
  });
  if (work->failure) std::rethrow_exception(work->failure);
  if constexpr (!std::is_void_v<T>) co_return std::move(*work->result);
}

}  // namespace tidewheel
