#pragma once

#include <concepts>
#include <limits>
#include <type_traits>

#include "engine/task/waits.h"

namespace tidewheel::core {

// Runs something that waits, again and again, with this much game time between, until its value is one that
// holds; after so many tries the last value is given as it is.
//
//   Sprite sprite = co_await RetryAsync([=] { return catalog->LoadAsync<Sprite>(key); }, 0.5);
template <class F>
std::invoke_result_t<F&> RetryAsync(F attempt, double pause, int tries = std::numeric_limits<int>::max()) {
  for (int left = tries;; co_await Seconds(pause)) {
    auto value = co_await attempt();
    if (value || --left <= 0) co_return value;
  }
}

}  // namespace tidewheel::core
