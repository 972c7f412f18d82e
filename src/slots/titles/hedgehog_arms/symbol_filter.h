#pragma once

#include <string>

#include "core/data/int_vector2.h"
#include "slots/framework/spins/spin_result.h"

// Finds symbols on a result, as the blocks of cells that they cover.
namespace tidewheel::hedgehog_arms {

using slots::Layout;

// Cells side by side: x and y are the first column and row, z and w how many of each.
struct IntVector4 {
  int x = 0, y = 0, z = 1, w = 1;
  friend bool operator==(const IntVector4&, const IntVector4&) = default;
};

// The symbols whose name matches the expression, column by column, as far as they hang together from the
// first column on: each has a neighbour to its left that it touches. Each is so large; of one that begins
// below the window, only what is seen counts.
std::vector<IntVector4> AdjcentRectsFromLeftToRight(const std::string& symbolNamePattern,
                                                    const Layout& result, core::IntVector2 symbolSize);

}  // namespace tidewheel::hedgehog_arms
