#pragma once

#include <cstdint>
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/json/record.h"

namespace tidewheel::net {

enum class CurrencyType { Coin, Gem, Box, Chip };
BOOST_DESCRIBE_ENUM(CurrencyType, Coin, Gem, Box, Chip)

// Amounts by the names of what they are of, in the server's order: "coin", "gem", "box" and "chip" are
// currencies, all others items.
using Assets = std::vector<std::pair<std::string, int64_t>>;

// An amount in each currency: what the player has, or what is added.
struct BalanceData {
  int64_t coin = 0, gem = 0, box = 0, chip = 0;

  // These throw std::out_of_range for what is no currency.
  static BalanceData From(CurrencyType type, int64_t value);
  static BalanceData From(std::string_view type, int64_t value);
  int64_t Get(CurrencyType type) const;

  BalanceData& operator+=(const BalanceData& other);
  // What is no currency is left out.
  void Add(int64_t amount, std::string_view currencyName);
  void Add(const Assets& assets);
};
BOOST_DESCRIBE_STRUCT(BalanceData, (), (coin, gem, box, chip))

}  // namespace tidewheel::net
