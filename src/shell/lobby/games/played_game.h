#pragma once

#include <string_view>
#include <utility>

namespace tidewheel::shell {

// Where a game wasn't played for its own currency, the server names it by what was: "chip_derby" is "derby"
// in the VIP hall. Coins have no sign.
struct PlayedGame {
  explicit PlayedGame(std::string_view sign) : name(sign) {
    for (auto [start, its] : {std::pair("chip_", "chip"), {"gems_", "gem"}}) {
      if (sign.starts_with(start)) name.remove_prefix(5), currency = its;
    }
  }
  std::string_view name, currency;
};

}  // namespace tidewheel::shell
