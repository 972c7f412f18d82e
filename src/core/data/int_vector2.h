#pragma once

#include <compare>
#include <cstdint>
#include <string_view>

namespace tidewheel::core {

// A cell: mostly the column and the row.
struct IntVector2 {
  int32_t x = 0, y = 0;

  IntVector2() = default;
  IntVector2(int32_t x, int32_t y) : x(x), y(y) {}
  explicit IntVector2(std::string_view text);  // "3_1"

  friend auto operator<=>(const IntVector2&, const IntVector2&) = default;
};

}  // namespace tidewheel::core
