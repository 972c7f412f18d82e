#pragma once

#include <algorithm>
#include <concepts>
#include <limits>
#include <type_traits>

#include "engine/task/waits.h"

namespace tidewheel::core {

// Between tries, in game time: each is twice the one before, up to the longest. A single number is all of
// them.
struct Pauses {
  Pauses(double each) : Pauses(each, each) {}
  Pauses(double first, double longest) : first(first), longest(longest) {}
  double first, longest;
};

// Runs something that waits, again and again, until its value is one that holds; after so many tries the last
// value is given as it is.
//
//   Sprite sprite = co_await RetryAsync([=] { return catalog->LoadAsync<Sprite>(key); }, 0.5);
template <class F>
std::invoke_result_t<F&> RetryAsync(F attempt, Pauses pauses, int tries = std::numeric_limits<int>::max()) {
  for (int left = tries;; pauses.first = std::min(2 * pauses.first, pauses.longest)) {
    auto value = co_await attempt();
    if (value || --left <= 0) co_return value;
    co_await Seconds(pauses.first);
  }
}

}  // namespace tidewheel::core
