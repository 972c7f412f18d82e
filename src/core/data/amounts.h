#pragma once

#include <cstdint>
#include <limits>

// Arithmetic for numbers from outside. Where the result is more than an amount can be, it is the largest; and
// the smallest where it is less.
namespace tidewheel::core {

inline constexpr int64_t largestAmount = std::numeric_limits<int64_t>::max(),
                         smallestAmount = std::numeric_limits<int64_t>::min();

inline int64_t Sum(int64_t amount, int64_t change) {
  int64_t sum;
  if (!__builtin_add_overflow(amount, change, &sum)) return sum;
  return change > 0 ? largestAmount : smallestAmount;
}

inline int64_t Difference(int64_t amount, int64_t less) {
  int64_t difference;
  if (!__builtin_sub_overflow(amount, less, &difference)) return difference;
  return less < 0 ? largestAmount : smallestAmount;
}

inline int64_t Product(int64_t amount, int64_t times) {
  int64_t product;
  if (!__builtin_mul_overflow(amount, times, &product)) return product;
  return (amount < 0) == (times < 0) ? largestAmount : smallestAmount;
}

// Without its fraction; 0 for what is no number.
inline int64_t ToAmount(double value) {
  if (value >= 0x1p63) return largestAmount;
  if (value < -0x1p63) return smallestAmount;
  return value == value ? static_cast<int64_t>(value) : 0;
}

}  // namespace tidewheel::core
