#pragma once

#include <functional>

#include "engine/task/task.h"

namespace tidewheel {

// Runs a function on a worker thread; what it returns or throws comes back on the main thread, where it is
// destroyed. It keeps all that it uses, since it goes on when whoever awaits it is gone. The virtual clock
// stands still meanwhile.
Task<> OnWorker(std::function<void()> function);

template <class F, class T = std::invoke_result_t<F&>>
  requires(!std::is_void_v<T>)
Task<T> OnWorker(F function) {
  auto result = std::make_shared<std::optional<T>>();
  co_await OnWorker([result, function = std::move(function)]() mutable { result->emplace(function()); });
  co_return std::move(**result);
}

}  // namespace tidewheel
