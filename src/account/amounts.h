#pragma once

#include <cstdint>
#include <limits>

namespace tidewheel::account {

// Where the sum is more than an amount can be, it is the largest; and the smallest where it is less.
inline int64_t Sum(int64_t amount, int64_t change) {
  int64_t sum;
  if (!__builtin_add_overflow(amount, change, &sum)) return sum;
  return change > 0 ? std::numeric_limits<int64_t>::max() : std::numeric_limits<int64_t>::min();
}

}  // namespace tidewheel::account
