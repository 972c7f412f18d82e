/*
 * Finds the matching symbols of a layout as blocks of cells, then keeps those that are linked from
 * the first column on. GetFilteredSymbols merges the cells of a tall symbol into one block, and
 * AdjcentRectsFromLeftToRight builds the chain from these.
 */
#include "slots/titles/hedgehog_arms/symbol_filter.h"

#include <algorithm>
#include <regex>

#include "slots/reels/symbol_name.h"

namespace tidewheel::hedgehog_arms {
namespace {

bool IsInside(core::IntVector2 cell, const IntVector4& block) {
  // The far edges are exclusive: a block with x 1 and z 1 covers column 1 only.
  return cell.x >= block.x && cell.x < block.x + block.z && cell.y >= block.y && cell.y < block.y + block.w;
}

// Whether the left one ends where the right one begins, and its first row or its last is one of the other's.
bool AdjcentAtLeft(const IntVector4& left, const IntVector4& right) {
  // For {0, 0, 1, 2} and {1, 1, 1, 2}, the left one's last row is 1, which lies in the right one's
  // rows 1 to 2, so they touch.
  return left.x + left.z == right.x &&
         (IsInside({right.x, left.y}, right) || IsInside({right.x, left.y + left.w - 1}, right));
}

std::vector<IntVector4> GetFilteredSymbols(const std::string& symbolNamePattern, const Layout& result,
                                           core::IntVector2 symbolSize) {
  const std::regex pattern(symbolNamePattern);
  std::vector<IntVector4> found;
  for (int column = 0; column < std::ssize(result); ++column) {
    for (int row = 0; row < std::ssize(result[column]); ++row) {
      const std::string& name = result[column][row];
      auto covers = [&](const IntVector4& each) { return IsInside({column, row}, each); };
      // A cell inside a block already found is a further part of the same symbol.
      if (!std::regex_search(name, pattern) || std::ranges::any_of(found, covers)) continue;
      // The offset tells how many rows are cut off above. Offset 1 of a height of 2 leaves one
      // row, and the clamp keeps at least one.
      const int section = std::clamp(slots::ParseSymbolOffset(name), 0, symbolSize.y - 1);
      found.push_back({column, row, symbolSize.x, symbolSize.y - section});
    }
  }
  return found;
}

}  // namespace

std::vector<IntVector4> AdjcentRectsFromLeftToRight(const std::string& symbolNamePattern,
                                                    const Layout& result, core::IntVector2 symbolSize) {
  const std::vector<IntVector4> all = GetFilteredSymbols(symbolNamePattern, result, symbolSize);
  std::vector<IntVector4> chain;
  // One pass is enough, as the blocks come column by column and those to the left are already
  // decided.
  for (const IntVector4& each : all) {
    const bool isReached = std::ranges::count(chain, each.x - symbolSize.x, &IntVector4::x) > 0;
    auto touches = [&](const IntVector4& left) { return AdjcentAtLeft(left, each); };
    if (each.x == 0 || (isReached && std::ranges::any_of(all, touches))) chain.push_back(each);
  }
  return chain;
}

}  // namespace tidewheel::hedgehog_arms
