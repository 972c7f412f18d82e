/*
 * Builds a layout from its number alone: the seats come from a table in enum order, the rest from
 * the number's place in that order and the letters of its name.
 */
#include "fishing/base/defines.h"

#include <array>

namespace tidewheel::fishing {

GunLayout GunLayout::Of(GunLayoutType type) {
  using enum GunLayoutType;
  // Indexed by the number of the type, so a new layout needs its count at the same place here.
  constexpr std::array seats{1,  2, 3, 4, 4, 6, 8, 10, 6, 6, 8, 8,  8,  8,  12, 16,
                             20, 2, 2, 4, 4, 6, 6, 8,  8, 8, 8, 10, 10, 12, 14, 16};
  const bool hasTwoScreens = type >= S_L6S;
  const std::string_view name = boost::describe::enum_to_string(type, "");
  return {.seats = seats.at(static_cast<size_t>(type)),
          .screens = hasTwoScreens ? 2 : 1,
          .isTwoSided = name.find('W') != name.npos,
          .isScreenNet = type >= L_L2S,
          .isSingleControlBoard = !hasTwoScreens || name.ends_with('D')};
}

}  // namespace tidewheel::fishing
