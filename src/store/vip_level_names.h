#pragma once

#include <array>

namespace tidewheel::store {

// The terms of their names, from level 0 on.
inline constexpr std::array vipLevelTerms = {
    "Dialog/vip_iron",        "Dialog/vip_bronze",       "Dialog/vip_sliver",  "Dialog/vip_gold",
    "Dialog/vip_ruby",        "Dialog/vip_emerald",      "Dialog/vip_diamond", "Dialog/vip_red_crown",
    "Dialog/vip_green_crown", "Dialog/vip_diamond_crown"};

}  // namespace tidewheel::store
