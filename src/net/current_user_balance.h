#pragma once

#include <cstdint>
#include <stdexcept>
#include <string_view>

#include "engine/json/record.h"
#include "engine/task/task.h"

namespace tidewheel::net {

// An amount in each currency: what the player has, or what is added.
struct BalanceData {
  int64_t coin = 0, gem = 0, box = 0, chip = 0;

  // Throws std::out_of_range for what is no currency.
  static BalanceData From(std::string_view type, int64_t value) {
    if (type == "coin") return {.coin = value};
    if (type == "gem" || type == "gems") return {.gem = value};
    if (type == "box") return {.box = value};
    if (type == "chip") return {.chip = value};
    throw std::out_of_range("type: there is no currency \"" + std::string(type) + '"');
  }
};
BOOST_DESCRIBE_STRUCT(BalanceData, (), (coin, gem, box, chip))

class ICurrentUserBalance {
 public:
  virtual ~ICurrentUserBalance() = default;

  // Ends when the player has seen it, and the balances are right.
  virtual Task<> ChangeBalanceAsync(BalanceData change) = 0;
};

}  // namespace tidewheel::net
